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

    private const float IconRadius = 15, SmallIconRadius = 13, CornerDistance = 24;

    private readonly SlotPanelCustomize panel;
    private readonly Parts parts;

    private SlotCustomize(SlotPanelCustomize panel, Parts parts)
    {
        (this.panel, this.parts) = (panel, parts);
        parts.Button.Clicked += () => panel.Press(this);
        parts.Delete.Clicked += () => panel.RemoveItem(this);
        parts.Delete.IgnoresStrayClicks = true;             // appears under the pointer when the slot is clicked
    }

    /// <summary>The item in this slot, or null if the slot is empty.</summary>
    public CustomizationItemData? Item { get; set { field = value; Refresh(); } }

    /// <summary>Whether the item in this slot is selected. The slot is then highlighted and shows a delete button.</summary>
    public bool IsSelected { get; set { field = value; Refresh(); } }

    /// <summary>Whether the player is dragging an item over this slot.</summary>
    public bool IsDropTarget { get; set; }

    /// <summary>Whether the player is dragging this slot's item.</summary>
    public bool IsItemDragged { get; set { field = value; Refresh(); } }

    /// <summary>Whether an item is waiting to be placed. Clicking this slot then places it here.</summary>
    public bool AcceptsPickedItem { get; set; }

    private bool LooksEmpty => Item is null || IsItemDragged;

    public static SlotCustomize Build(PageMaker make, RectTransform parent, SlotPanelCustomize panel)
    {
        SlotCustomize? slot = null;
        var button = new Button();
        var card = make.Paper.Paint(
            parent, "Place", () => new State(slot!.LooksEmpty, slot.IsSelected, slot.IsDropTarget, slot.AcceptsPickedItem, button.State),
            Draw, "saying place", overhang: 40);
        card.IsPointerTarget = true;
        card.Object.Add(button);
        var itemView = ChatItemView.Build(make, card.Rect, TextSize, Margin, Margin + 36);

        var delete = new SceneObject("Delete", card.Rect);
        delete.Rect.SizeDelta = new(Style.MinTouchSize);
        delete.Add<HitArea>();
        var deleteButton = delete.Add(new Button { IsNavigable = false });
        var cross = make.Paper.Icon(delete.Rect, Icon.Cross);
        return slot = card.Object.Add(new SlotCustomize(panel, new(button, itemView, deleteButton, cross.Rect)));

        static void Draw(Paper p, Vector2 s, State slot)
        {
            var shape = Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius);
            bool isWide = s.X > s.Y;
            if (slot.LooksEmpty)
            {
                float tone = slot switch { { IsDropTarget: true } => 5.4f, { Control: ControlState.Rest } => 6.5f, _ => 6.1f };
                p.Hole(p.World.Tone(tone), 4, shape);
                var plusColor = slot.AcceptsPickedItem || slot.IsDropTarget ? Style.Gold : p.World.Tone(3.8f);
                Icons.DrawFlat(p, Icon.Plus, Shape.P(s.X / 2, s.Y / 2), isWide ? 12 : 15, plusColor);
                return;
            }

            bool isMarked = slot.IsSelected || slot.IsDropTarget;
            float show = slot.Control switch { ControlState.Hover => 9, ControlState.Pressed => 3, _ => isMarked ? 10 : Style.StripHeight };
            CardParts.Card(p, shape, isMarked ? Style.Gold : Team.You.Color, show);
            if (slot.AcceptsPickedItem && !slot.IsSelected)
                Icons.DrawFlat(p, Icon.Swap, GetIconPosition(s), isWide ? 14 : 12, p.World.Tone(5.6f));
        }
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0 && Item is not null) panel.BeginDrag(Item, pointer, this);
    }

    public void OnDrag(PointerEvent pointer) => panel.MoveDraggedItem(pointer);

    public void OnEndDrag(PointerEvent pointer) => panel.EndDrag(pointer);

    /// <summary>
    /// Returns the centre of the delete or swap icon: in the top right corner of a square slot, or at the right end of a wide one.
    /// </summary>
    private static SkiaSharp.SKPoint GetIconPosition(Vector2 size) =>
        size.X > size.Y ? Shape.P(size.X - 40, size.Y / 2) : Shape.P(size.X - CornerDistance, CornerDistance);

    private void Refresh()
    {
        parts.ItemView.Show(IsItemDragged ? null : Item);
        parts.Delete.Object.SetActive(IsSelected && !LooksEmpty);

        var size = Object.Rect.Size;
        var iconPosition = GetIconPosition(size);
        parts.Delete.Rect.Anchor(0, 1).AnchoredPosition = new(iconPosition.X, -iconPosition.Y);
        parts.Cross.SizeDelta = new(2 * (size.X > size.Y ? IconRadius : SmallIconRadius));
    }

    private readonly record struct State(bool LooksEmpty, bool IsSelected, bool IsDropTarget, bool AcceptsPickedItem, ControlState Control);

    private sealed record Parts(Button Button, ChatItemView ItemView, Button Delete, RectTransform Cross);
}
