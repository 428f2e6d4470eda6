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
/// The open quiver, a fan with a sheath for each place. While an arrow is carried, the places that it fits into spread, and all others fold away. Each change is saved
/// at once.
/// </summary>
internal sealed class QuiverSlotsPanel : UIScript
{
    private const int Count = 9;

    /// <summary>From the hinge: where an arrow can be dropped, from the case to the tips of those that stand there.</summary>
    private const float Nearest = 100, Farthest = 760;

    /// <summary>In degrees from the middle.</summary>
    private const float Side = 48;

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
            slot.Deselected += Stack;
        }
    }

    public event Action<QuiverSlot>? SlotClicked;

    public IReadOnlyList<QuiverSlot> Slots { get; }

    public ArrowDragging Dragging
    {
        set
        {
            foreach (var slot in Slots) slot.Dragging = value;
        }
    }

    public static QuiverSlotsPanel Build(PageMaker make, RectTransform page)
    {
        var frame = new SceneObject("Quiver", page);
        frame.Add<PaperFrame>();
        make.Paper.Paint(frame.Rect, "Strap", static (p, _) => OpenQuiver.Strap(p), "strap").Rect.Stretch();
        var fan = new SceneObject("Fan", frame.Rect).Rect.Stretch();
        QuiverSlot[] slots = [.. Enumerable.Range(0, Count).Select(_ => QuiverSlot.Build(make, fan))];
        make.Paper.Paint(frame.Rect, "Leather", static (p, _) => OpenQuiver.Leather(p), "leather").Rect.Stretch();
        Label[] capacities = [.. kinds[..3].Select(_ => AddCapacity())];
        var tooltip = frame.Add(new UITooltipSpot { Content = Explain });
        return frame.Add(new QuiverSlotsPanel(frame.Rect, slots, capacities, tooltip));

        Label AddCapacity()
        {
            var label = make.Paper.Text(frame.Rect, "", 28, align: SkiaSharp.SKTextAlign.Center);
            label.Wraps = false;
            const float height = 40, middle = (OpenQuiver.Case + OpenQuiver.Rim) / 2;
            label.Rect.Pivot = new(0.5f, 0.5f - middle / height);
            label.Rect.Anchor(0, 1).AnchoredPosition = new(OpenQuiver.Hinge.X, -OpenQuiver.Hinge.Y);
            label.Rect.SizeDelta = new(80, height);
            return label;
        }
    }

    /// <summary>Fills the places from the profile. What has no place any more, or isn't the player's, is left out.</summary>
    public void Refresh()
    {
        var quiver = ConfigProvider.GetQuiverParams(ProfileManager.Profile.QuiverLevel);
        QuiverSlotType[] places = [.. kinds.SelectMany(kind => Enumerable.Repeat(kind, quiver.Slots[(int)kind]))];
        for (int i = 0; i < Count; i++) Slots[i].Clear(i < places.Length ? places[i] : QuiverSlotType.Locked);
        for (int i = 0; i < capacities.Count; i++) capacities[i].Text = $"×{NumberFormatHelper.Format(quiver.Capacity[i])}";
        foreach (var (arrow, kind) in ProfileManager.Profile.QuiverSlots)
        {
            if (kind > QuiverSlotType.Random && ProfileManager.GetArrowLevel(arrow) > 0 && !Contains(arrow)) FindFree(kind)?.Arrow = arrow;
        }
        Save();
    }

    public bool Contains(ArrowheadType arrow) => Slots.Any(slot => !slot.IsEmpty && slot.Arrow == arrow);

    /// <summary>Into the first free place of its rarity, or in place of the arrow in the first one.</summary>
    public bool TryPlace(ArrowheadType arrow)
    {
        var kind = RarityOf(arrow);
        if ((FindFree(kind) ?? Slots.FirstOrDefault(slot => slot.Kind == kind)) is not { } slot) return false;
        Put(arrow, slot);
        return true;
    }

    /// <summary>The arrow that it held goes back to the others.</summary>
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

    /// <summary>The place at a point of the screen, if this arrow fits into it.</summary>
    public QuiverSlot? Find(Vector2 pixels, ArrowheadType arrow)
    {
        var (turn, far) = Measure(pixels);
        return far is < Nearest or > Farthest ? null : Slots.FirstOrDefault(slot => slot.Kind == RarityOf(arrow) && MathF.Abs(turn - slot.Turn) <= slot.Sheath.Degrees / 2);
    }

    /// <summary>Whether a point of the screen lies on the quiver.</summary>
    public bool IsOver(Vector2 pixels)
    {
        var (turn, far) = Measure(pixels);
        return far < Nearest || (far < Farthest && MathF.Abs(turn) < Side);
    }

    /// <summary>Marks where the carried arrow would go.</summary>
    public void Select(QuiverSlot? selected)
    {
        foreach (var slot in Slots) slot.IsSelected = slot == selected;
    }

    /// <param name="carried">None if there is none.</param>
    public void Arrange(ArrowheadType carried, bool animated)
    {
        bool isCalm = carried == ArrowheadType.None;
        var kind = isCalm ? QuiverSlotType.Locked : RarityOf(carried);
        QuiverSlot[] places = [.. Slots.Where(static slot => slot.Kind != QuiverSlotType.Locked)];
        float[] degrees = [.. places.Select(slot => isCalm ? Sheath.Calm : slot.Kind == kind ? Sheath.Spread : Sheath.Folded)];
        float from = -degrees.Sum() / 2;
        for (int i = 0; i < places.Length; i++)
        {
            places[i].Arrange(degrees[i], from + degrees[i] / 2, carried, animated);
            from += degrees[i];
        }
        Stack();
        for (int i = 0; i < capacities.Count; i++)
        {
            var group = Slots.Where(slot => slot.Kind == kinds[i]).ToArray();
            capacities[i].Object.SetActive(group.Length > 0 && (isCalm || kind == kinds[i]));
            if (group.Length > 0) capacities[i].Rect.LocalAngle = -group.Average(static slot => slot.Turn);
        }
        if (isCalm) Select(null);
    }

    /// <summary>Says what an empty place is for.</summary>
    public void Explain(QuiverSlot slot) => UITooltipManager.I.ShowTooltip(tooltip.Id, slot.Object.Rect, slot.Kind);

    /// <summary>For the tutorial.</summary>
    public void SetBlocked(bool blocked) => Object.GetOrAdd<CanvasGroup>().BlocksPointer = !blocked;

    private static QuiverSlotType RarityOf(ArrowheadType arrow) => ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.ArrowRarity ?? QuiverSlotType.Locked;

    private static void Explain(PageMaker make, RectTransform card, object[] args)
    {
        var kind = (QuiverSlotType)args[0];
        if (kind != QuiverSlotType.Random) TooltipContents.AddTitle(make, card, Localization.Get($"stat_Capacity{(int)kind}"));
        TooltipContents.AddText(make, card, Localization.Get(kind == QuiverSlotType.Random ? "lbl_quiver_chance" : "lbl_quiver_place"));
    }

    /// <summary>Those in the middle lie on top.</summary>
    private void Stack()
    {
        foreach (var slot in Slots.OrderByDescending(static slot => MathF.Abs(slot.Turn))) slot.Transform.BringToFront();
    }

    private QuiverSlot? FindFree(QuiverSlotType kind) => Slots.FirstOrDefault(slot => slot.Kind == kind && slot.IsEmpty);

    /// <summary>Degrees from the middle of the fan, and how far from its hinge.</summary>
    private (float Turn, float Far) Measure(Vector2 pixels)
    {
        var way = Canvas.ToLocal(frame, pixels) - new Vector2(OpenQuiver.Hinge.X - Style.W / 2, Style.H / 2 - OpenQuiver.Hinge.Y);
        return (MathF.Atan2(way.X, way.Y) * 180 / MathF.PI, way.Length());
    }

    /// <summary>A place that fills itself is known to battles by an empty entry.</summary>
    private void Save() => ProfileManager.SetQuiver(
        [.. Slots.Where(static slot => slot.Kind == QuiverSlotType.Random || !slot.IsEmpty).Select(static slot => new QuiverSlotsData(slot.IsEmpty ? ArrowheadType.Empty : slot.Arrow, slot.Kind))]);
}
