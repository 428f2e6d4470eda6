using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>How a thing lies on the shelf of the wardrobe.</summary>
internal abstract class IconFace(Button button)
{
    public Button Button => button;

    public abstract void Show(CustomizationItemData item);

    /// <summary>The player has picked something, or has more than before.</summary>
    /// <param name="isWorn">Or has a place among what the archer says in battles.</param>
    public abstract void Refresh(CustomizationItemData item, bool isChosen, bool isWorn);

    protected static Painting AddTick(PageMaker make, RectTransform parent, float size)
    {
        var tick = make.Paper.Paint(parent, "Worn", static (p, s) => CardParts.Sign(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2, Icon.Check, Style.Gold), "worn", overhang: 0);
        tick.Rect.SizeDelta = new(size);
        return tick;
    }

    protected static Painting AddNewBadge(PageMaker make, RectTransform parent) => UIBadge.AddMark(make, parent);

    protected static bool IsNew(CustomizationItemData item) => item.BaseState is { Unlocked: true, Seen: false };
}
