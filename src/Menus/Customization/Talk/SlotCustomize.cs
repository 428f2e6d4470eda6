using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Slot for an emoji or phrase that the player takes into battle. The item can be selected, removed or dragged to another slot.
/// </summary>
internal sealed class SlotCustomize : UIScript, IDraggable
{
    public const float TextSize = 28, Margin = 28;

    private const float Sign = 15, SmallSign = 13, Corner = 24;

    private readonly SlotPanelCustomize panel;
    private readonly Parts parts;

    private SlotCustomize(SlotPanelCustomize panel, Parts parts)
    {
        (this.panel, this.parts) = (panel, parts);
        parts.Button.Clicked += () => panel.Press(this);
        parts.Delete.Clicked += () => panel.TakeOut(this);
        parts.Delete.IgnoresStrays = true;              // appears under the pointer when the slot is clicked
    }

    /// <summary>The item in this slot, or null if the slot is empty.</summary>
    public CustomizationItemData? Item { get; set { field = value; Refresh(); } }

    /// <summary>Whether the item in this slot is selected. The slot is then highlighted and shows a delete button.</summary>
    public bool IsSelected { get; set { field = value; Refresh(); } }

    /// <summary>Whether the dragged item would be dropped into this slot.</summary>
    public bool IsTarget { get; set; }

    /// <summary>Whether the player is dragging the item of this slot.</summary>
    public bool IsCarried { get; set { field = value; Refresh(); } }

    /// <summary>Whether a click on this slot would place the item that the player has picked.</summary>
    public bool IsWaitedFor { get; set; }

    private bool LooksEmpty => Item is null || IsCarried;

    public static SlotCustomize Build(PageMaker make, RectTransform parent, SlotPanelCustomize panel)
    {
        SlotCustomize? slot = null;
        var button = new Button();
        var card = make.Paper.Paint(
            parent, "Place", () => new State(slot!.LooksEmpty, slot.IsSelected, slot.IsTarget, slot.IsWaitedFor, button.State),
            Draw, "saying place", overhang: 40);
        card.IsTarget = true;
        card.Object.Add(button);
        var saying = Saying.Build(make, card.Rect, TextSize, Margin, Margin + 36);

        var delete = new SceneObject("Delete", card.Rect);
        delete.Rect.SizeDelta = new(Style.Touch);
        delete.Add<HitArea>();
        var deleteButton = delete.Add(new Button { IsNavigable = false });
        var cross = make.Paper.Icon(delete.Rect, Icon.Cross);
        return slot = card.Object.Add(new SlotCustomize(panel, new(button, saying, deleteButton, cross.Rect)));

        static void Draw(Paper p, Vector2 s, State slot)
        {
            var shape = Shape.Box(0, 0, s.X, s.Y, Style.Round);
            bool isWide = s.X > s.Y;
            if (slot.LooksEmpty)
            {
                float tone = slot switch { { IsTarget: true } => 5.4f, { Control: ControlState.Rest } => 6.5f, _ => 6.1f };
                p.Hole(p.World.Tone(tone), 4, shape);
                var plusColor = slot.IsWaitedFor || slot.IsTarget ? Style.Gold : p.World.Tone(3.8f);
                Icons.Flat(p, Icon.Plus, Shape.P(s.X / 2, s.Y / 2), isWide ? 12 : 15, plusColor);
                return;
            }

            bool isMarked = slot.IsSelected || slot.IsTarget;
            float show = slot.Control switch { ControlState.Hover => 9, ControlState.Pressed => 3, _ => isMarked ? 10 : Style.Strip };
            CardParts.Card(p, shape, isMarked ? Style.Gold : Team.You.Color, show);
            if (slot.IsWaitedFor && !slot.IsSelected)
                Icons.Flat(p, Icon.Swap, GetSignPosition(s), isWide ? 14 : 12, p.World.Tone(5.6f));
        }
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0 && Item is not null) panel.Lift(Item, pointer, this);
    }

    public void OnDrag(PointerEvent pointer) => panel.Carry(pointer);

    public void OnEndDrag(PointerEvent pointer) => panel.EndDrag(pointer);

    /// <summary>
    /// Returns the centre of the delete or swap icon: in the top right corner of a square slot, or at the right end of a wide one.
    /// </summary>
    private static SkiaSharp.SKPoint GetSignPosition(Vector2 size) =>
        size.X > size.Y ? Shape.P(size.X - 40, size.Y / 2) : Shape.P(size.X - Corner, Corner);

    private void Refresh()
    {
        parts.Saying.Show(IsCarried ? null : Item);
        parts.Delete.Object.SetActive(IsSelected && !LooksEmpty);

        var size = Object.Rect.Size;
        var sign = GetSignPosition(size);
        parts.Delete.Rect.Anchor(0, 1).AnchoredPosition = new(sign.X, -sign.Y);
        parts.Cross.SizeDelta = new(2 * (size.X > size.Y ? Sign : SmallSign));
    }

    private readonly record struct State(bool LooksEmpty, bool IsSelected, bool IsTarget, bool IsWaitedFor, ControlState Control);

    private sealed record Parts(Button Button, Saying Saying, Button Delete, RectTransform Cross);
}
