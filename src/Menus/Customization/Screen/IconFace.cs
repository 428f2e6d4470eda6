using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Base class for the visuals of an item in the wardrobe's list: either a framed image or a phrase card.</summary>
internal abstract class IconFace(Button button)
{
    public Button Button => button;

    public abstract void Show(CustomizationItemData item);

    /// <summary>
    /// Updates the highlight and the icons that mark an item as selected, worn, new or locked. Emojis and phrases count as worn while they
    /// are in a slot.
    /// </summary>
    public abstract void Refresh(CustomizationItemData item, bool isChosen, bool isWorn);

    protected static Painting AddTick(PageMaker make, RectTransform parent, float size)
    {
        var tick = make.Paper.Paint(
            parent, "Worn", static (p, s) => CardParts.IconDisc(p, Shape.P(s.X / 2, s.Y / 2), s.X / 2, Icon.Check, Style.Gold), "worn", overhang: 0);
        tick.Rect.SizeDelta = new(size);
        return tick;
    }

    protected static Painting AddNewBadge(PageMaker make, RectTransform parent) => UIBadge.AddDot(make, parent);

    protected static bool IsNew(CustomizationItemData item) => item.BaseState is { Unlocked: true, Seen: false };
}
