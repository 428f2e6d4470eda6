using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// The open quiver, with its slots spread out like a fan. While the player drags an arrow, matching slots become wider and the others
/// narrower. Every change is saved immediately.
/// </summary>
internal sealed class QuiverSlotsPanel : UIScript
{
    private const int MaxSlots = 9;

    /// <summary>
    /// Minimum and maximum distance from the quiver's pivot at which an arrow can be dropped into a slot, in canvas units.
    /// </summary>
    private const float MinDropDistance = 100, MaxDropDistance = 760;

    /// <summary>Angle between the quiver's centre line and either side of its hit area, in degrees.</summary>
    private const float HalfAngle = 48;

    /// <summary>Slot kinds, from left to right.</summary>
    private static readonly QuiverSlotType[] kinds = [QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic, QuiverSlotType.Random];

    private readonly RectTransform frame;
    private readonly IReadOnlyList<Label> capacities;
    private readonly UITooltipSpot tooltip;

    private QuiverSlotsPanel(RectTransform frame, IReadOnlyList<QuiverSlot> slots, IReadOnlyList<Label> capacities, UITooltipSpot tooltip)
    {
        (this.frame, Slots, this.capacities, this.tooltip) = (frame, slots, capacities, tooltip);
        foreach (var slot in slots)
        {
            slot.Clicked += () => SlotClicked?.Invoke(slot);
            slot.Deselected += SortByDepth;
        }
    }

    public event Action<QuiverSlot>? SlotClicked;

    public IReadOnlyList<QuiverSlot> Slots { get; }

    public ArrowDragCallbacks DragCallbacks
    {
        set
        {
            foreach (var slot in Slots) slot.DragCallbacks = value;
        }
    }

    public static QuiverSlotsPanel Build(PageMaker make, RectTransform page)
    {
        var frame = new SceneObject("Quiver", page);
        frame.Add<PaperFrame>();
        make.Paper.Paint(frame.Rect, "Strap", static (p, _) => OpenQuiver.Strap(p), "strap").Rect.Stretch();
        var fan = new SceneObject("Fan", frame.Rect).Rect.Stretch();
        QuiverSlot[] slots = [.. Enumerable.Range(0, MaxSlots).Select(_ => QuiverSlot.Build(make, fan))];
        make.Paper.Paint(frame.Rect, "Leather", static (p, _) => OpenQuiver.Leather(p), "leather").Rect.Stretch();
        Label[] capacities = [.. kinds[..3].Select(_ => AddCapacity())];
        var tooltip = frame.Add(new UITooltipSpot { Content = Explain });
        return frame.Add(new QuiverSlotsPanel(frame.Rect, slots, capacities, tooltip));

        Label AddCapacity()
        {
            var label = make.Paper.Text(frame.Rect, "", 28, align: SkiaSharp.SKTextAlign.Center);
            label.Wraps = false;
            const float height = 40, middle = (OpenQuiver.InnerRimRadius + OpenQuiver.OuterRimRadius) / 2;
            label.Rect.Pivot = new(0.5f, 0.5f - middle / height);
            label.Rect.Anchor(0, 1).AnchoredPosition = new(OpenQuiver.Hinge.X, -OpenQuiver.Hinge.Y);
            label.Rect.SizeDelta = new(80, height);
            return label;
        }
    }

    /// <summary>
    /// Fills the slots from the profile. Arrows without a suitable slot, and arrows that the player doesn't own, are removed from the
    /// quiver.
    /// </summary>
    public void Refresh()
    {
        var quiver = ConfigProvider.GetQuiverParams(ProfileManager.Profile.QuiverLevel);
        QuiverSlotType[] slotKinds = [.. kinds.SelectMany(kind => Enumerable.Repeat(kind, quiver.Slots[(int)kind]))];
        for (int i = 0; i < MaxSlots; i++) Slots[i].Clear(i < slotKinds.Length ? slotKinds[i] : QuiverSlotType.Locked);
        for (int i = 0; i < capacities.Count; i++) capacities[i].Text = $"×{NumberFormatHelper.Format(quiver.Capacity[i])}";

        foreach (var (arrow, kind) in ProfileManager.Profile.QuiverSlots)
        {
            bool isUsable = kind > QuiverSlotType.Random && ProfileManager.GetArrowLevel(arrow) > 0 && !Contains(arrow);
            if (isUsable) FindFreeSlot(kind)?.Arrow = arrow;
        }
        Save();
    }

    public bool Contains(ArrowheadType arrow) => Slots.Any(slot => !slot.IsEmpty && slot.Arrow == arrow);

    /// <summary>
    /// Puts an arrow into the first free slot of its rarity. If all of them are full, it replaces the arrow in the first one. Returns false
    /// if the quiver has no slot of this rarity.
    /// </summary>
    public bool TryPlace(ArrowheadType arrow)
    {
        var kind = RarityOf(arrow);
        if ((FindFreeSlot(kind) ?? Slots.FirstOrDefault(slot => slot.Kind == kind)) is not { } slot) return false;
        Put(arrow, slot);
        return true;
    }

    /// <summary>Puts an arrow into a slot. Any other arrow in that slot leaves the quiver.</summary>
    public void Put(ArrowheadType arrow, QuiverSlot slot)
    {
        Slots.FirstOrDefault(other => other.Arrow == arrow)?.Arrow = ArrowheadType.None;
        slot.Arrow = arrow;
        slot.DropIn();
        Save();
    }

    public void TakeOut(ArrowheadType arrow)
    {
        Slots.First(slot => slot.Arrow == arrow).Arrow = ArrowheadType.None;
        Save();
    }

    /// <summary>Returns the slot at a screen position, or null if there is none or the arrow doesn't fit into it.</summary>
    /// <param name="pixels">Screen position, in pixels.</param>
    /// <param name="arrow">The arrow that the player is dragging.</param>
    public QuiverSlot? Find(Vector2 pixels, ArrowheadType arrow)
    {
        var (turn, distance) = ToPolar(pixels);
        if (distance is < MinDropDistance or > MaxDropDistance) return null;
        return Slots.FirstOrDefault(slot => slot.Kind == RarityOf(arrow) && MathF.Abs(turn - slot.Turn) <= slot.Sheath.Degrees / 2);
    }

    /// <summary>Whether a screen position, in pixels, is over the quiver.</summary>
    public bool IsOver(Vector2 pixels)
    {
        var (turn, distance) = ToPolar(pixels);
        return distance < MinDropDistance || (distance < MaxDropDistance && MathF.Abs(turn) < HalfAngle);
    }

    /// <summary>Highlights the slot that the dragged arrow would land in. Pass null to highlight none.</summary>
    public void Select(QuiverSlot? selected)
    {
        foreach (var slot in Slots) slot.IsSelected = slot == selected;
    }

    /// <summary>Spreads out the slots like a fan. Slots that fit the dragged arrow become wider, and the others narrower.</summary>
    /// <param name="carried">The arrow being dragged, or <see cref="ArrowheadType.None"/>.</param>
    /// <param name="animated">Whether to animate the movement.</param>
    public void Arrange(ArrowheadType carried, bool animated)
    {
        bool isCalm = carried == ArrowheadType.None;
        var kind = isCalm ? QuiverSlotType.Locked : RarityOf(carried);
        QuiverSlot[] openSlots = [.. Slots.Where(static slot => slot.Kind != QuiverSlotType.Locked)];

        float[] degrees = [.. openSlots.Select(WidthOf)];
        float from = -degrees.Sum() / 2;
        for (int i = 0; i < openSlots.Length; i++)
        {
            openSlots[i].Arrange(degrees[i], from + degrees[i] / 2, carried, animated);
            from += degrees[i];
        }
        SortByDepth();

        for (int i = 0; i < capacities.Count; i++)
        {
            var group = Slots.Where(slot => slot.Kind == kinds[i]).ToArray();
            capacities[i].Object.SetActive(group.Length > 0 && (isCalm || kind == kinds[i]));
            if (group.Length > 0) capacities[i].Rect.LocalAngle = -group.Average(static slot => slot.Turn);
        }
        if (isCalm) Select(null);

        float WidthOf(QuiverSlot slot)
        {
            if (isCalm) return Sheath.NormalDegrees;
            return slot.Kind == kind ? Sheath.SpreadDegrees : Sheath.FoldedDegrees;
        }
    }

    /// <summary>Shows a tooltip that explains what an empty slot is for.</summary>
    public void Explain(QuiverSlot slot) => UITooltipManager.I.ShowTooltip(tooltip.Id, slot.Object.Rect, slot.Kind);

    /// <summary>Sets whether the quiver ignores the pointer. Used by the tutorial.</summary>
    public void SetBlocked(bool blocked) => Object.GetOrAdd<CanvasGroup>().BlocksPointer = !blocked;

    private static QuiverSlotType RarityOf(ArrowheadType arrow) =>
        ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? QuiverSlotType.Locked;

    private static void Explain(PageMaker make, RectTransform card, object[] args)
    {
        var kind = (QuiverSlotType)args[0];
        if (kind == QuiverSlotType.Random)
        {
            TooltipContents.AddText(make, card, Localization.Get("lbl_quiver_chance"));
            return;
        }
        TooltipContents.AddTitle(make, card, Localization.Get($"stat_Capacity{(int)kind}"));
        TooltipContents.AddText(make, card, Localization.Get("lbl_quiver_place"));
    }

    /// <summary>Sorts the slots by depth, with those in the centre of the quiver on top.</summary>
    private void SortByDepth()
    {
        foreach (var slot in Slots.OrderByDescending(static slot => MathF.Abs(slot.Turn))) slot.Transform.BringToFront();
    }

    private QuiverSlot? FindFreeSlot(QuiverSlotType kind) => Slots.FirstOrDefault(slot => slot.Kind == kind && slot.IsEmpty);

    /// <summary>
    /// Converts a screen position to polar coordinates around the quiver's pivot: the angle from the centre line, in degrees, and the
    /// distance in canvas units.
    /// </summary>
    private (float Turn, float Distance) ToPolar(Vector2 pixels)
    {
        var offset = Canvas.ToLocal(frame, pixels) - new Vector2(OpenQuiver.Hinge.X - Style.W / 2, Style.H / 2 - OpenQuiver.Hinge.Y);
        return (MathF.Atan2(offset.X, offset.Y) * 180 / MathF.PI, offset.Length());
    }

    /// <summary>
    /// Saves the quiver in the profile. Random slots are saved with a plain arrow, because their actual arrows are chosen when a battle
    /// starts.
    /// </summary>
    private void Save()
    {
        var savedSlots = Slots.Where(static slot => slot.Kind == QuiverSlotType.Random || !slot.IsEmpty);
        ProfileManager.SetQuiver([.. savedSlots.Select(static slot => new QuiverSlotsData(slot.IsEmpty ? ArrowheadType.Empty : slot.Arrow, slot.Kind))]);
    }
}
