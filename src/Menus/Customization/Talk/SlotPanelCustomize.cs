using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// The places for the moods or the phrases that the player takes into battles, beside his archer, who says what is touched. Each change is saved at once.
/// </summary>
internal sealed class SlotPanelCustomize : UIScript, IPressable
{
    private const string Placed = "StickerTake", NotPlaced = "ArrowPlacingFailed", TakenOut = "StickerDelete";

    /// <summary>On the stage of the wardrobe.</summary>
    private const float Left = 610;

    private readonly CustomizeItemType kind;
    private readonly List<SlotCustomize> slots = [];
    private Parts parts = null!;
    private CustomizationItemData? picked;
    private PointerEvent? carrier;
    private SlotCustomize? source;

    private SlotPanelCustomize(CustomizeItemType kind) => this.kind = kind;

    /// <summary>The player has touched something else, or the places hold something else.</summary>
    public event Action? Changed;

    /// <summary>What was touched last, here or on the shelf.</summary>
    public CustomizationItemData? Said { get; private set; }

    /// <param name="kind">Moods or phrases.</param>
    public static SlotPanelCustomize Build(PageMaker make, RectTransform page, CustomizeItemType kind)
    {
        var stage = new SceneObject($"{kind} places", page);
        stage.Add<WardrobeStage>();
        stage.Add<HitArea>();
        var panel = new SlotPanelCustomize(kind);
        var (count, columns, size, gap, top) = kind == CustomizeItemType.Emoji
            ? (FullCustomization.EmojiSlotCount, 3, new Vector2(158), 18, 465) : (FullCustomization.PhraseSlotCount, 1, new Vector2(510, 76), 16, 440);
        var area = new SceneObject("Places", stage.Rect).Rect;
        int rows = (count + columns - 1) / columns;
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

    /// <summary>Somebody has pressed something on the shelf.</summary>
    /// <param name="at">Where it lies.</param>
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

    /// <summary>A place was pressed: what waits goes there, else he says what it holds. Keys take that out when they press it again.</summary>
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

    /// <summary>Nothing that was touched is marked any more.</summary>
    public void OnPointerDown(PointerEvent pointer) => Clear();

    /// <summary>Takes something into the player's hand.</summary>
    /// <param name="from">Null if it comes from the shelf.</param>
    /// <returns>False if he can't have it.</returns>
    public bool Lift(CustomizationItemData item, PointerEvent pointer, SlotCustomize? from = null)
    {
        if (carrier is not null || !item.IsOwned()) return false;
        (carrier, source) = (pointer, from);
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

    /// <summary>It was let go on the page: in a place, or beside them, where it is thrown away.</summary>
    public void Drop(PointerEvent pointer)
    {
        if (pointer != carrier) return;
        var (item, from, target) = (parts.Hand.Item!, source, Find(pointer.Position));
        bool isOver = parts.Area.Rect.Contains(Canvas.ToLocal(parts.Area, pointer.Position));
        EmptyHand(atOnce: target is not null);
        if (target is not null) Put(item, target);
        else if (from is not null && !isOver) TakeOut(from);
        else if (from is not null) Select(from);
        else Clear();
    }

    /// <summary>Nobody has let it go anywhere: the window has lost its player, for example.</summary>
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
        for (int i = 0; i < slots.Count; i++) slots[i].Item = i < said.Count && said[i] != 0 ? items.FirstOrDefault(item => item.BaseType == said[i]) : null;
        Clear();
    }

    protected override void OnDisabled()
    {
        EmptyHand(atOnce: true);
        parts.View.Hide();
    }

    protected override void OnFrame()
    {
        if (carrier is null && (Stage.Input.WentDown(KeyCode.Delete) || Stage.Input.WentDown(KeyCode.Backspace)) && slots.Find(static slot => slot.IsSelected) is { } slot) TakeOut(slot);
    }

    /// <summary>If it had another place, that gets what was here.</summary>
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

    /// <param name="holder">Its place, if it has one.</param>
    /// <param name="waits">It goes into the place that is pressed next.</param>
    private void Say(CustomizationItemData? item, SlotCustomize? holder, bool waits)
    {
        (Said, picked) = (item, waits ? item : null);
        foreach (var slot in slots) (slot.IsSelected, slot.IsWaitedFor) = (slot == holder, waits);
        if (item is null) parts.View.Hide();
        else parts.View.Show(item);
        Changed?.Invoke();
    }

    private void EmptyHand(bool atOnce)
    {
        if (carrier is null) return;
        (carrier, picked) = (null, null);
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
