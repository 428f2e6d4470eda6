using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Panel with the slots for the emojis or phrases that the player takes into battle. The archer next to it shows the selected item in a
/// speech bubble. Changes are saved immediately.
/// </summary>
internal sealed class SlotPanelCustomize : UIScript, IPressable
{
    private const string PlacedSound = "StickerTake", RefusedSound = "ArrowPlacingFailed", RemovedSound = "StickerDelete";

    /// <summary>Distance from the left edge of the <see cref="WardrobeStage"/> to the slots, in the stage's local units.</summary>
    private const float Left = 610;

    private readonly CustomizeItemType kind;
    private readonly List<SlotCustomize> slots = [];
    private Parts parts = null!;

    /// <summary>The item that will be placed in the next slot the player clicks, or null if no item is waiting for a slot.</summary>
    private CustomizationItemData? pickedItem;

    /// <summary>The pointer that is dragging an item, or null if no item is being dragged.</summary>
    private PointerEvent? dragPointer;

    /// <summary>The slot that the dragged item comes from, or null if it comes from the item list.</summary>
    private SlotCustomize? sourceSlot;

    private SlotPanelCustomize(CustomizeItemType kind) => this.kind = kind;

    /// <summary>Raised when the selected item or the contents of the slots may have changed.</summary>
    public event Action? Changed;

    /// <summary>The selected item, either in a slot or in the item list. Null if nothing is selected.</summary>
    public CustomizationItemData? SelectedItem { get; private set; }

    /// <summary>Creates a slot panel for emojis or phrases. It is hidden until the wardrobe shows it.</summary>
    public static SlotPanelCustomize Build(PageMaker make, RectTransform page, CustomizeItemType kind)
    {
        var stage = new SceneObject($"{kind} places", page);
        stage.Add<WardrobeStage>();
        stage.Add<HitArea>();
        var panel = new SlotPanelCustomize(kind);

        bool isEmoji = kind == CustomizeItemType.Emoji;
        int count = isEmoji ? FullCustomization.EmojiSlotCount : FullCustomization.PhraseSlotCount;
        int columns = isEmoji ? 3 : 1;
        var size = isEmoji ? new Vector2(158) : new(510, 76);
        int gap = isEmoji ? 18 : 16;
        int top = isEmoji ? 465 : 440;
        int rows = (count + columns - 1) / columns;

        var area = new SceneObject("Places", stage.Rect).Rect;
        area.Place(Left, top, columns * (size.X + gap) - gap, rows * (size.Y + gap) - gap);
        for (int i = 0; i < count; i++)
        {
            var slot = SlotCustomize.Build(make, area, panel);
            slot.Object.Rect.Place(i % columns * (size.X + gap), i / columns * (size.Y + gap), size.X, size.Y);
            panel.slots.Add(slot);
        }

        var tooltip = stage.Add(new UITooltipSpot { Content = TooltipContents.LocalizedText });
        panel.parts = new(area, ViewEmoji.Build(make, stage.Rect), DragIconCustomize.Build(make, page, size), tooltip);
        stage.SetActive(false);
        return stage.Add(panel);
    }

    /// <summary>
    /// Handles a click in the item list: selects the item, places it in a free slot, or shows a tooltip that explains why it can't be
    /// placed.
    /// </summary>
    public void Pick(CustomizationItemData item, RectTransform itemRect)
    {
        bool wasPicked = item == pickedItem;
        var free = slots.Find(static slot => slot.Item is null);
        if (slots.Find(slot => slot.Item == item) is { } holder) Select(holder);
        else if (!item.IsOwned()) ShowRefusal(item, $"locked_{kind}_tooltip", itemRect);
        else if (free is null)
        {
            SoundManager.PlaySound(RefusedSound);
            ShowRefusal(item, "noempty_slots_tooltip", itemRect);
        }
        else if (wasPicked || kind == CustomizeItemType.Phrase) Put(item, free);
        else SetSelection(item, null, awaitsSlot: true);
    }

    /// <summary>
    /// Handles a click on a slot. If an item is waiting to be placed, it is put there. Otherwise, the slot's own item is selected. With a
    /// keyboard or gamepad, a second press removes the selected item.
    /// </summary>
    public void Press(SlotCustomize slot)
    {
        if (pickedItem is not null) Put(pickedItem, slot);
        else if (slot.Item is null)
        {
            Clear();
            UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, slot.Object.Rect, "lbl_saying_place");
        }
        else if (slot.IsSelected && EventSystem.Current.ShowsFocus) RemoveItem(slot);
        else
        {
            SoundManager.PlaySound("ButtonClick");
            Select(slot);
        }
    }

    public void RemoveItem(SlotCustomize slot)
    {
        slot.Item = null;
        SoundManager.PlaySound(RemovedSound);
        Save();
        Clear();
    }

    /// <summary>Clears the selection when the player presses the area around the slots.</summary>
    public void OnPointerDown(PointerEvent pointer) => Clear();

    /// <summary>Starts dragging an item. Returns false if the player doesn't own it or is already dragging another one.</summary>
    /// <param name="item">The item to drag.</param>
    /// <param name="pointer">The pointer that drags the item.</param>
    /// <param name="from">The slot that contains the item, or null if it comes from the item list.</param>
    public bool BeginDrag(CustomizationItemData item, PointerEvent pointer, SlotCustomize? from = null)
    {
        if (dragPointer is not null || !item.IsOwned()) return false;
        dragPointer = pointer;
        sourceSlot = from;
        SetSelection(item, null, awaitsSlot: true);
        sourceSlot?.IsItemDragged = true;
        parts.DraggedCard.Show(item, pointer.Position);
        return true;
    }

    public void MoveDraggedItem(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        var target = FindSlot(pointer.Position);
        foreach (var slot in slots) slot.IsDropTarget = slot == target;
        parts.DraggedCard.MoveTo(pointer.Position, isOverSlot: target is not null);
    }

    /// <summary>
    /// Drops the dragged item into the slot under the pointer. An item that is dragged out of its slot and released outside the slot area
    /// is removed.
    /// </summary>
    public void Drop(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        var item = parts.DraggedCard.Item!;
        var from = sourceSlot;
        var target = FindSlot(pointer.Position);
        bool isOverPanel = parts.Area.Rect.Contains(Canvas.ToLocal(parts.Area, pointer.Position));
        ClearDrag(atOnce: target is not null);

        if (target is not null) Put(item, target);
        else if (from is not null && !isOverPanel) RemoveItem(from);
        else if (from is not null) Select(from);
        else Clear();
    }

    /// <summary>Cancels a drag that didn't end with <see cref="Drop"/>, for example because the window has lost focus.</summary>
    public void EndDrag(PointerEvent pointer)
    {
        if (pointer != dragPointer) return;
        ClearDrag(atOnce: false);
        Clear();
    }

    protected override void OnEnabled()
    {
        var savedIds = CustomizeScreen.Look.GetChatSlots(kind);
        var items = CustomizationItemSettings.Of(kind).GetItems();
        for (int i = 0; i < slots.Count; i++)
        {
            bool isEmpty = i >= savedIds.Count || savedIds[i] == 0;
            slots[i].Item = isEmpty ? null : items.FirstOrDefault(item => item.BaseType == savedIds[i]);
        }
        Clear();
    }

    protected override void OnDisabled()
    {
        ClearDrag(atOnce: true);
        parts.View.Hide();
    }

    protected override void OnFrame()
    {
        if (dragPointer is not null)
        {
            // The panel that the item was dragged from stops reporting the drag if the list scrolls it out of view.
            if (dragPointer.IsDragging) MoveDraggedItem(dragPointer);
            else EndDrag(dragPointer);
            return;
        }
        if (!Stage.Input.WentDown(KeyCode.Delete) && !Stage.Input.WentDown(KeyCode.Backspace)) return;
        if (slots.Find(static slot => slot.IsSelected) is { } slot) RemoveItem(slot);
    }

    /// <summary>Places an item in a slot. If the item was in another slot, the items of the two slots are swapped.</summary>
    private void Put(CustomizationItemData item, SlotCustomize slot)
    {
        slots.Find(other => other.Item == item)?.Item = slot.Item;
        slot.Item = item;
        SoundManager.PlaySound(PlacedSound);
        Save();
        Select(slot);
    }

    private void Select(SlotCustomize slot) => SetSelection(slot.Item, slot, awaitsSlot: false);

    private void Clear() => SetSelection(null, null, awaitsSlot: false);

    private void ShowRefusal(CustomizationItemData item, string reasonKey, RectTransform at)
    {
        SetSelection(item, null, awaitsSlot: false);
        UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, at, reasonKey);
    }

    /// <summary>Selects an item and shows it in the archer's speech bubble.</summary>
    /// <param name="item">The item to select, or null to clear the selection.</param>
    /// <param name="holder">The slot that contains the item, or null.</param>
    /// <param name="awaitsSlot">Whether the item will be placed in the next slot the player clicks.</param>
    private void SetSelection(CustomizationItemData? item, SlotCustomize? holder, bool awaitsSlot)
    {
        SelectedItem = item;
        pickedItem = awaitsSlot ? item : null;
        foreach (var slot in slots)
        {
            slot.IsSelected = slot == holder;
            slot.AcceptsPickedItem = awaitsSlot;
        }

        if (item is null) parts.View.Hide();
        else parts.View.Show(item);
        Changed?.Invoke();
    }

    private void ClearDrag(bool atOnce)
    {
        if (dragPointer is null) return;
        dragPointer = null;
        pickedItem = null;
        sourceSlot?.IsItemDragged = false;
        sourceSlot = null;
        foreach (var slot in slots) slot.IsDropTarget = false;
        parts.DraggedCard.Hide(atOnce);
    }

    private SlotCustomize? FindSlot(Vector2 pixels) => slots.Find(slot => slot.Object.Rect.Rect.Contains(Canvas.ToLocal(slot.Object.Rect, pixels)));

    private void Save()
    {
        CustomizeScreen.Look.SetChatSlots(kind, [.. slots.Select(static slot => slot.Item?.BaseType ?? 0)]);
        ProfileManager.AskForSave(withCloud: true);
        ProfileManager.NotifyCustomizationChanged();
    }

    private sealed record Parts(RectTransform Area, ViewEmoji View, DragIconCustomize DraggedCard, UITooltipSpot Tooltip);
}
