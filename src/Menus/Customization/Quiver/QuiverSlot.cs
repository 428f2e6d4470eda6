using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Customization;

/// <summary>
/// Slot for one arrow in the open quiver, where the slots are spread out like a fan. The player can click the arrow or drag it out to
/// remove it.
/// </summary>
internal sealed class QuiverSlot : UIScript, IDraggable, ISelectable
{
    private const float MoveSeconds = 0.25f, DropSeconds = 0.3f, DropHeight = 150;

    /// <summary>How far the slot rises under a dragged arrow, and under the pointer alone, in canvas units.</summary>
    private const float SelectedRise = 16, HoverRise = 5;

    /// <summary>Speed at which the slot rises and sinks, in canvas units per second.</summary>
    private const float RiseSpeed = 120;

    /// <summary>
    /// Height of the arrow's centre above the top edge of the slot's front, in canvas units. The second value is for slots narrowed because
    /// the dragged arrow doesn't fit.
    /// </summary>
    private const float ArrowRise = 6, FoldedArrowRise = -34;

    /// <summary>Horizontal scale of an arrow in a slot narrowed because the dragged arrow doesn't fit.</summary>
    private const float FoldedArrowScale = 0.34f;

    private const float ArrowWidth = 240, ArrowHeight = 380;

    /// <summary>Normal and minimum font size for the arrow's level. Long text shrinks to fit.</summary>
    private const float LevelSize = 23, MinLevelSize = 18;

    /// <summary>Distance from the top edge of the slot's front down to the level label, in canvas units.</summary>
    private const float LevelDepth = 110;

    private readonly Parts parts;

    /// <summary>The arrow being dragged from any slot or card, or <see cref="ArrowheadType.None"/>.</summary>
    private ArrowheadType carriedArrow = ArrowheadType.None;

    private Tween? moveTween, dropTween;

    /// <summary>
    /// Currently displayed values of <see cref="Turn"/> and of the slot's width, in degrees. They change gradually when the slots are
    /// rearranged.
    /// </summary>
    private float shownTurn, shownDegrees = Sheath.NormalDegrees;

    private float rise;

    /// <summary>Whether the player is dragging this slot's own arrow.</summary>
    private bool isArrowCarried;

    private QuiverSlot(Parts parts) => this.parts = parts;

    public event Action Clicked { add => parts.Button.Clicked += value; remove => parts.Button.Clicked -= value; }

    /// <summary>Raised when the slot loses focus.</summary>
    public event Action? Deselected;

    public QuiverSlotType Kind { get; private set; }

    /// <summary>The arrow in this slot, or <see cref="ArrowheadType.None"/>.</summary>
    public ArrowheadType Arrow { get; set; } = ArrowheadType.None;

    public bool IsEmpty => Arrow == ArrowheadType.None;

    /// <summary>Whether the dragged arrow would land in this slot if the player dropped it now.</summary>
    public bool IsSelected { get; set; }

    public Sheath Sheath { get; private set; }

    /// <summary>Angle between the slot and the quiver's centre line, in degrees. Positive values are to the right.</summary>
    public float Turn { get; private set; }

    public ArrowDragCallbacks? DragCallbacks { get; set; }

    /// <summary>Whether the dragged arrow fits into this slot and no other arrow occupies it.</summary>
    private bool IsWanted => carriedArrow != ArrowheadType.None && Sheath.Degrees == Sheath.SpreadDegrees && (IsEmpty || isArrowCarried);

    /// <summary>The arrow to draw: the dragged arrow, as an outline, if it fits into this slot. Otherwise, the arrow in the slot.</summary>
    private ArrowheadType ShownArrow => IsWanted ? carriedArrow : Arrow;

    public static QuiverSlot Build(PageMaker make, RectTransform fan)
    {
        QuiverSlot? slot = null;
        var place = new SceneObject("Place", fan);
        place.Rect.Anchor(0, 1);
        place.Add(new SheathArea(() => slot!.Sheath));
        var button = place.Add<Button>();

        var back = make.Paper.Paint(
            place.Rect, "Back", () => (slot!.Sheath, slot.IsWanted), static (p, s, now) => now.Sheath.DrawBack(FromHinge(p, s), now.IsWanted),
            "sheath's back", overhang: 30);
        back.Rect.Stretch();

        var arrow = make.Paper.Paint(
            place.Rect, "Arrow", () => (slot!.ShownArrow, slot.Sheath.Rarity, slot.IsWanted),
            static (p, s, now) => Sheath.DrawArrow(p, P(s.X / 2, s.Y / 2), (ArrowKind)now.ShownArrow, now.Rarity, now.IsWanted), "standing arrow");
        arrow.Rect.Anchor(0.5f, 1).SizeDelta = new(ArrowWidth, ArrowHeight);
        var front = make.Paper.Paint(
            place.Rect, "Front", () => slot!.Sheath, static (p, s, sheath) => sheath.DrawFront(FromHinge(p, s)), "sheath's front", overhang: 30);
        front.Rect.Stretch();

        var level = make.Paper.Text(place.Rect, "", LevelSize, PaperWorld.Swamp.Tone(0), align: SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -Sheath.BackRise - LevelDepth);
        return slot = place.Add(new QuiverSlot(new(button, arrow, level)));

        // Moves the origin to the quiver's pivot.
        static Paper FromHinge(Paper p, Vector2 size)
        {
            p.Canvas.Translate(size.X / 2, size.Y + OpenQuiver.OuterRimRadius);
            return p;
        }
    }

    /// <summary>Empties the slot and sets its kind. A locked slot is hidden.</summary>
    public void Clear(QuiverSlotType kind)
    {
        Kind = kind;
        Arrow = ArrowheadType.None;
        Object.SetActive(kind != QuiverSlotType.Locked);
    }

    /// <summary>Moves the slot to its position in the fan-shaped quiver.</summary>
    /// <param name="degrees">Width of the slot, in degrees.</param>
    /// <param name="turn">New value of <see cref="Turn"/>, in degrees.</param>
    /// <param name="carried">The arrow being dragged, or <see cref="ArrowheadType.None"/>. Its own slot shows only its outline.</param>
    /// <param name="animated">Whether to animate the movement.</param>
    public void Arrange(float degrees, float turn, ArrowheadType carried, bool animated)
    {
        Sheath = new(Kind == QuiverSlotType.Random ? Sheath.RandomSlot : (int)Kind - 1, degrees);
        Turn = turn;
        carriedArrow = carried;
        isArrowCarried = !IsEmpty && carried == Arrow;

        float height = Sheath.FrontTop + Sheath.BackRise - OpenQuiver.OuterRimRadius;
        Object.Rect.SizeDelta = new(2 * Sheath.HalfWidthFactor * Sheath.FrontTop, height);
        Object.Rect.Pivot = new(0.5f, -OpenQuiver.OuterRimRadius / height);
        ShowArrow();

        moveTween?.Stop();
        var (fromTurn, fromDegrees) = (shownTurn, shownDegrees);
        moveTween = this.Tween(0, 1, animated ? MoveSeconds : 0, progress =>
        {
            shownTurn = float.Lerp(fromTurn, turn, progress);
            shownDegrees = float.Lerp(fromDegrees, degrees, progress);
            Place();
        });
    }

    /// <summary>Plays the animation of the arrow falling into the slot.</summary>
    public void DropIn()
    {
        dropTween?.Stop();
        dropTween = this.Tween(DropHeight, 0, DropSeconds, height =>
        {
            parts.Arrow.Alpha = 1 - height / DropHeight;
            PlaceArrow(height);
        }, Engine.Ease.Out);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0 && !IsEmpty) DragCallbacks?.Begin(Arrow, pointer);
    }

    public void OnDrag(PointerEvent pointer) => DragCallbacks?.Move(pointer);

    public void OnEndDrag(PointerEvent pointer) => DragCallbacks?.End(pointer);

    /// <summary>Brings the slot to the front, because its neighbours would cover the focus mark.</summary>
    public void OnSelect() => Transform.BringToFront();

    public void OnDeselect() => Deselected?.Invoke();

    /// <summary>Gradually raises the slot on hover or under a dragged arrow, and lowers it again afterwards.</summary>
    protected override void OnFrame()
    {
        float targetRise = FindTargetRise();
        if (rise == targetRise) return;
        float step = RiseSpeed * Time.UnscaledDelta;
        rise += Math.Clamp(targetRise - rise, -step, step);
        Place();
    }

    private float FindTargetRise()
    {
        if (IsSelected) return SelectedRise;
        return parts.Button.State switch
        {
            ControlState.Hover when carriedArrow == ArrowheadType.None => HoverRise,
            ControlState.Pressed => -HoverRise,
            _ => 0,
        };
    }

    private void ShowArrow()
    {
        bool isShown = ShownArrow != ArrowheadType.None && !(isArrowCarried && !IsWanted);
        parts.Arrow.Object.SetActive(isShown);
        if (isShown) PlaceArrow(0);
        parts.Arrow.Rect.LocalScale = new(Sheath.IsFolded ? FoldedArrowScale : 1, 1, 1);

        parts.Level.Object.SetActive(!IsEmpty && !isArrowCarried && !Sheath.IsFolded);
        if (!parts.Level.Object.ActiveSelf) return;
        parts.Level.Rect.SizeDelta = new(2 * Sheath.HalfWidthFactor * (Sheath.FrontTop - LevelDepth) - 14, 32);
        WriteLevel(ProfileManager.GetArrowLevel(Arrow));
    }

    /// <summary>Writes the arrow's level on the slot. If there isn't enough space for the word "Level", only the number appears.</summary>
    private void WriteLevel(int level)
    {
        parts.Level.MinFontSize = 0;
        parts.Level.Text = $"{Localization.Get("lbl_Level")} {level}";
        bool isTooWide = parts.Level.PreferredWidth * MinLevelSize / LevelSize > parts.Level.Rect.Width;
        if (isTooWide) parts.Level.Text = $"{level}";
        parts.Level.MinFontSize = MinLevelSize;
    }

    private void PlaceArrow(float height) =>
        parts.Arrow.Rect.AnchoredPosition = new(0, (Sheath.IsFolded ? FoldedArrowRise : ArrowRise) - Sheath.BackRise + height);

    private void Place()
    {
        var (sin, cos) = MathF.SinCos(shownTurn * MathF.PI / 180);
        Object.Rect.AnchoredPosition = new(OpenQuiver.Hinge.X + sin * rise, -OpenQuiver.Hinge.Y + cos * rise);
        Object.Rect.LocalAngle = -shownTurn;
        Object.Rect.LocalScale = new(shownDegrees / Sheath.Degrees, 1, 1);
    }

    private sealed record Parts(Button Button, Painting Arrow, Label Level);

    /// <summary>Hit area of a slot. It gets narrower towards the bottom, like the slot itself.</summary>
    private sealed class SheathArea : Graphic
    {
        private readonly Func<Sheath> sheath;

        public SheathArea(Func<Sheath> sheath) => (this.sheath, IsPointerTarget) = (sheath, true);

        protected override object? AppearanceKey => "";

        protected override void Draw(SKCanvas canvas, Vector2 size) { }

        protected override bool IsHit(Vector2 local) => Rect.Contains(local) && MathF.Abs(local.X) <= sheath().HalfWidthFactor * local.Y;
    }
}
