using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>The card that follows the pointer while the player drags an emoji or phrase.</summary>
internal sealed class DragIconCustomize : DragIcon
{
    private readonly Saying saying;

    private DragIconCustomize(RectTransform page, SceneObject icon, Saying saying) : base(page, icon) => this.saying = saying;

    public CustomizationItemData? Item { get; private set; }

    public static DragIconCustomize Build(PageMaker make, RectTransform page, Vector2 size)
    {
        var icon = new SceneObject("Carried", page);
        var card = make.Paper.Paint(
            icon.Rect, "Card", static (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.Round), Team.You.Color, 10), "carried saying", overhang: 40);
        card.Rect.SizeDelta = size;
        var saying = Saying.Build(make, card.Rect, SlotCustomize.TextSize, SlotCustomize.Margin, SlotCustomize.Margin);
        return icon.Add(new DragIconCustomize(page, icon, saying));
    }

    public void Show(CustomizationItemData item, Vector2 pixels)
    {
        Item = item;
        saying.Show(item);
        Transform.BringToFront();
        Appear(pixels);
    }
}
