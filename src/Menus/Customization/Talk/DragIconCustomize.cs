using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>The card that follows the pointer while the player drags an emoji or phrase.</summary>
internal sealed class DragIconCustomize : DragIcon
{
    private readonly ChatItemView itemView;

    private DragIconCustomize(RectTransform page, SceneObject icon, ChatItemView itemView) : base(page, icon) => this.itemView = itemView;

    public CustomizationItemData? Item { get; private set; }

    public static DragIconCustomize Build(PageMaker make, RectTransform page, Vector2 size)
    {
        var icon = new SceneObject("Carried", page);
        var card = make.Paper.Paint(
            icon.Rect, "Card",
            static (p, s) => CardParts.Card(p, Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius), Team.You.Color, 10),
            "carried saying", overhang: 40);
        card.Rect.SizeDelta = size;
        var itemView = ChatItemView.Build(make, card.Rect, SlotCustomize.TextSize, SlotCustomize.Margin, SlotCustomize.Margin);
        return icon.Add(new DragIconCustomize(page, icon, itemView));
    }

    public void Show(CustomizationItemData item, Vector2 pixels)
    {
        Item = item;
        itemView.Show(item);
        Transform.BringToFront();
        Appear(pixels);
    }
}
