using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// Panel with the slots for the emojis or the phrases that the player takes into battle. The archer beside it says the selected item. Each
/// change is saved immediately.
/// </summary>
internal sealed class SlotPanelCustomize : UIScript, IPressable
{
    private const string Placed = "StickerTake", NotPlaced = "ArrowPlacingFailed", TakenOut = "StickerDelete";

    /// <summary>Left edge of the slots, measured from the left edge of the <see cref="WardrobeStage"/>.</summary>
    private const float Left = 610;

    private readonly CustomizeItemType kind;
    private readonly List<SlotCustomize> slots = [];
    private Parts parts = null!;

    /// <summary>The item that goes into the slot that the player presses next, or null.</summary>
    private CustomizationItemData? picked;

    /// <summary>The pointer that is dragging an item, or null.</summary>
    private PointerEvent? carrier;

    /// <summary>The slot that the dragged item comes from, or null if it comes from the item list.</summary>
    private SlotCustomize? source;

    private SlotPanelCustomize(CustomizeItemType kind) => this.kind = kind;

    /// <summary>Raised after every action that can change the selected item or a slot.</summary>
    public event Action? Changed;

    /// <summary>The selected item, which can be in a slot or in the item list. Null if nothing is selected.</summary>
    public CustomizationItemData? Said { get; private set; }

    /// <summary>Creates the panel for emojis or for phrases. The panel is hidden at first.</summary>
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
    /// Handles a click on an item in the item list: selects it, places it in a slot, or shows a tooltip that says why it can't be placed.
    /// </summary>
    public void Pick(CustomizationItemData item, RectTransform at)
    {
        bool wasPicked = item == picked;
        var free = slots.Find(static slot => slot.Item is null);
        if (slots.Find(slot => slot.Item == item) is { } holder) Select(holder);
        else if (!item.IsOwned()) Refuse(item, $"locked_{kind}_tooltip", at);
        else if (free is null)
        {
            SoundManager.PlaySound(NotPlaced);
            Refuse(item, "noempty_slots_tooltip", at);
        }
        else if (wasPicked || kind == CustomizeItemType.Phrase) Put(item, free);
        else Say(item, null, waits: true);
    }

    /// <summary>
    /// Handles a click on a slot: places the picked item there, or selects the slot's own item. With keys or a game pad, a second press
    /// removes the item.
    /// </summary>
    public void Press(SlotCustomize slot)
    {
        if (picked is not null) Put(picked, slot);
        else if (slot.Item is null)
        {
            Clear();
            UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, slot.Object.Rect, "lbl_saying_place");
        }
        else if (slot.IsSelected && EventSystem.Current.ShowsFocus) TakeOut(slot);
        else
        {
            SoundManager.PlaySound("ButtonClick");
            Select(slot);
        }
    }

    public void TakeOut(SlotCustomize slot)
    {
        slot.Item = null;
        SoundManager.PlaySound(TakenOut);
        Save();
        Clear();
    }

    /// <summary>Clears the selection when the player presses the area around the slots.</summary>
    public void OnPointerDown(PointerEvent pointer) => Clear();

    /// <summary>Starts to drag an item. Returns false if the player doesn't own it or is already dragging another one.</summary>
    /// <param name="item">The item to drag.</param>
    /// <param name="pointer">The pointer that drags the item.</param>
    /// <param name="from">The slot that contains the item, or null if it comes from the item list.</param>
    public bool Lift(CustomizationItemData item, PointerEvent pointer, SlotCustomize? from = null)
    {
        if (carrier is not null || !item.IsOwned()) return false;
        carrier = pointer;
        source = from;
        Say(item, null, waits: true);
        source?.IsCarried = true;
        parts.Hand.Show(item, pointer.Position);
        return true;
    }

    public void Carry(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        var target = Find(pointer.Position);
        foreach (var slot in slots) slot.IsTarget = slot == target;
        parts.Hand.MoveTo(pointer.Position, isOverPlace: target is not null);
    }

    /// <summary>
    /// Drops the dragged item into the slot under the pointer. If the item is released beside the slots, it is removed from its own slot.
    /// </summary>
    public void Drop(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        var item = parts.Hand.Item!;
        var from = source;
        var target = Find(pointer.Position);
        bool isOverPanel = parts.Area.Rect.Contains(Canvas.ToLocal(parts.Area, pointer.Position));
        EmptyHand(atOnce: target is not null);

        if (target is not null) Put(item, target);
        else if (from is not null && !isOverPanel) TakeOut(from);
        else if (from is not null) Select(from);
        else Clear();
    }

    /// <summary>Cancels a drag that didn't end with <see cref="Drop"/>, for example because the window has lost the focus.</summary>
    public void EndDrag(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        EmptyHand(atOnce: false);
        Clear();
    }

    protected override void OnEnabled()
    {
        var said = CustomizeScreen.Look.GetSaid(kind);
        var items = CustomizationItemSettings.Of(kind).GetItems();
        for (int i = 0; i < slots.Count; i++)
        {
            bool isEmpty = i >= said.Count || said[i] == 0;
            slots[i].Item = isEmpty ? null : items.FirstOrDefault(item => item.BaseType == said[i]);
        }
        Clear();
    }

    protected override void OnDisabled()
    {
        EmptyHand(atOnce: true);
        parts.View.Hide();
    }

    protected override void OnFrame()
    {
        if (carrier is not null) return;
        if (!Stage.Input.WentDown(KeyCode.Delete) && !Stage.Input.WentDown(KeyCode.Backspace)) return;
        if (slots.Find(static slot => slot.IsSelected) is { } slot) TakeOut(slot);
    }

    /// <summary>Places an item in a slot. If the item was in another slot, the items of the two slots are swapped.</summary>
    private void Put(CustomizationItemData item, SlotCustomize slot)
    {
        slots.Find(other => other.Item == item)?.Item = slot.Item;
        slot.Item = item;
        SoundManager.PlaySound(Placed);
        Save();
        Select(slot);
    }

    private void Select(SlotCustomize slot) => Say(slot.Item, slot, waits: false);

    private void Clear() => Say(null, null, waits: false);

    private void Refuse(CustomizationItemData item, string reason, RectTransform at)
    {
        Say(item, null, waits: false);
        UITooltipManager.I.ShowTooltip(parts.Tooltip.Id, at, reason);
    }

    /// <summary>Selects an item and lets the archer say it.</summary>
    /// <param name="item">The item to select, or null to clear the selection.</param>
    /// <param name="holder">The slot that contains the item, or null.</param>
    /// <param name="waits">Whether the item goes into the slot that the player presses next.</param>
    private void Say(CustomizationItemData? item, SlotCustomize? holder, bool waits)
    {
        Said = item;
        picked = waits ? item : null;
        foreach (var slot in slots)
        {
            slot.IsSelected = slot == holder;
            slot.IsWaitedFor = waits;
        }

        if (item is null) parts.View.Hide();
        else parts.View.Show(item);
        Changed?.Invoke();
    }

    private void EmptyHand(bool atOnce)
    {
        if (carrier is null) return;
        carrier = null;
        picked = null;
        source?.IsCarried = false;
        source = null;
        foreach (var slot in slots) slot.IsTarget = false;
        parts.Hand.Hide(atOnce);
    }

    private SlotCustomize? Find(Vector2 pixels) => slots.Find(slot => slot.Object.Rect.Rect.Contains(Canvas.ToLocal(slot.Object.Rect, pixels)));

    private void Save()
    {
        CustomizeScreen.Look.SetSaid(kind, [.. slots.Select(static slot => slot.Item?.BaseType ?? 0)]);
        ProfileManager.AskForSave(withCloud: true);
        ProfileManager.NotifyCustomizationChanged();
    }

    private sealed record Parts(RectTransform Area, ViewEmoji View, DragIconCustomize Hand, UITooltipSpot Tooltip);
}
