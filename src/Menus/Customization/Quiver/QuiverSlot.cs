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

/// <summary>A place in the open quiver: a sheath that turns about the hinge of the fan, and the arrow in it. That can be pressed or dragged out.</summary>
internal sealed class QuiverSlot : UIScript, IDraggable, ISelectable
{
    private const float MoveSeconds = 0.25f, DropSeconds = 0.3f, DropHeight = 150, SelectedRise = 16, HoverRise = 5, RiseSpeed = 120;

    /// <summary>How much higher than the lip of its sheath the middle of an arrow stands.</summary>
    private const float ArrowRise = 6, FoldedArrowRise = -34, FoldedArrowWidth = 0.34f;

    private const float ArrowWidth = 240, ArrowHeight = 380, LevelSize = 23, SmallestLevel = 18, LevelDepth = 110;

    private readonly Parts parts;
    private ArrowheadType wanted = ArrowheadType.None;
    private Tween? moving, dropping;
    private float shownTurn, shownDegrees = Sheath.Calm, rise;
    private bool isCarried;

    private QuiverSlot(Parts parts) => this.parts = parts;

    public event Action Clicked { add => parts.Button.Clicked += value; remove => parts.Button.Clicked -= value; }

    /// <summary>Keys have left it.</summary>
    public event Action? Deselected;

    public QuiverSlotType Kind { get; private set; }

    /// <summary>None if it is empty.</summary>
    public ArrowheadType Arrow { get; set; } = ArrowheadType.None;

    public bool IsEmpty => Arrow == ArrowheadType.None;

    /// <summary>The carried arrow would go here.</summary>
    public bool IsSelected { get; set; }

    public Sheath Sheath { get; private set; }

    /// <summary>In degrees from the middle of the fan, to the right.</summary>
    public float Turn { get; private set; }

    public ArrowDragging? Dragging { get; set; }

    /// <summary>The carried arrow fits in here, and nothing else does.</summary>
    private bool IsWanted => wanted != ArrowheadType.None && Sheath.Degrees == Sheath.Spread && (IsEmpty || isCarried);

    private ArrowheadType ShownArrow => IsWanted ? wanted : Arrow;

    public static QuiverSlot Build(PageMaker make, RectTransform fan)
    {
        QuiverSlot? slot = null;
        var place = new SceneObject("Place", fan);
        place.Rect.Anchor(0, 1);
        place.Add(new SheathArea(() => slot!.Sheath));
        var button = place.Add<Button>();
        make.Paper.Paint(place.Rect, "Back", () => (slot!.Sheath, slot.IsWanted), static (p, s, now) => now.Sheath.DrawBack(FromHinge(p, s), now.IsWanted), "sheath's back", overhang: 30)
            .Rect.Stretch();
        var arrow = make.Paper.Paint(
            place.Rect, "Arrow", () => (slot!.ShownArrow, slot.Sheath.Rarity, slot.IsWanted),
            static (p, s, now) => Sheath.DrawArrow(p, P(s.X / 2, s.Y / 2), (ArrowKind)now.ShownArrow, now.Rarity, now.IsWanted), "standing arrow");
        arrow.Rect.Anchor(0.5f, 1).SizeDelta = new(ArrowWidth, ArrowHeight);
        make.Paper.Paint(place.Rect, "Front", () => slot!.Sheath, static (p, s, sheath) => sheath.DrawFront(FromHinge(p, s)), "sheath's front", overhang: 30).Rect.Stretch();
        var level = make.Paper.Text(place.Rect, "", LevelSize, PaperWorld.Swamp.Tone(0), align: SKTextAlign.Center);
        level.Wraps = false;
        level.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -Sheath.Back - LevelDepth);
        return slot = place.Add(new QuiverSlot(new(button, arrow, level)));

        static Paper FromHinge(Paper p, Vector2 size)
        {
            p.Canvas.Translate(size.X / 2, size.Y + OpenQuiver.Rim);
            return p;
        }
    }

    /// <summary>It becomes a place of this kind, without an arrow. One that no quiver opens isn't there at all.</summary>
    public void Clear(QuiverSlotType kind)
    {
        (Kind, Arrow) = (kind, ArrowheadType.None);
        Object.SetActive(kind != QuiverSlotType.Locked);
    }

    /// <param name="degrees">How wide its sheath is.</param>
    /// <param name="turn">Where its middle is.</param>
    /// <param name="carried">Is shown at the pointer, not here.</param>
    public void Arrange(float degrees, float turn, ArrowheadType carried, bool animated)
    {
        Sheath = new(Kind == QuiverSlotType.Random ? Sheath.Chance : (int)Kind - 1, degrees);
        (Turn, wanted, isCarried) = (turn, carried, !IsEmpty && carried == Arrow);
        float height = Sheath.Lip + Sheath.Back - OpenQuiver.Rim;
        Object.Rect.SizeDelta = new(2 * Sheath.Half * Sheath.Lip, height);
        Object.Rect.Pivot = new(0.5f, -OpenQuiver.Rim / height);
        ShowArrow();

        moving?.Stop();
        var (fromTurn, fromDegrees) = (shownTurn, shownDegrees);
        moving = this.Tween(0, 1, animated ? MoveSeconds : 0, way =>
        {
            (shownTurn, shownDegrees) = (float.Lerp(fromTurn, turn, way), float.Lerp(fromDegrees, degrees, way));
            Place();
        });
    }

    /// <summary>Its arrow falls into it from above.</summary>
    public void DropIn()
    {
        dropping?.Stop();
        dropping = this.Tween(DropHeight, 0, DropSeconds, height =>
        {
            parts.Arrow.Alpha = 1 - height / DropHeight;
            PlaceArrow(height);
        }, Engine.Ease.Out);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button == 0 && !IsEmpty) Dragging?.Begin(Arrow, pointer);
    }

    public void OnDrag(PointerEvent pointer) => Dragging?.Move(pointer);

    public void OnEndDrag(PointerEvent pointer) => Dragging?.End(pointer);

    /// <summary>Nothing covers the mark round it.</summary>
    public void OnSelect() => Transform.BringToFront();

    public void OnDeselect() => Deselected?.Invoke();

    /// <summary>It rises a little under the pointer, and more for an arrow that is about to come.</summary>
    protected override void OnFrame()
    {
        float goal = IsSelected ? SelectedRise : parts.Button.State switch { ControlState.Hover when wanted == ArrowheadType.None => HoverRise, ControlState.Pressed => -HoverRise, _ => 0 };
        if (rise == goal) return;
        float step = RiseSpeed * Time.UnscaledDelta;
        rise += Math.Clamp(goal - rise, -step, step);
        Place();
    }

    private void ShowArrow()
    {
        bool isShown = ShownArrow != ArrowheadType.None && !(isCarried && !IsWanted);
        parts.Arrow.Object.SetActive(isShown);
        if (isShown) PlaceArrow(0);
        parts.Arrow.Rect.LocalScale = new(Sheath.IsFolded ? FoldedArrowWidth : 1, 1, 1);
        parts.Level.Object.SetActive(!IsEmpty && !isCarried && !Sheath.IsFolded);
        if (!parts.Level.Object.ActiveSelf) return;
        parts.Level.Rect.SizeDelta = new(2 * Sheath.Half * (Sheath.Lip - LevelDepth) - 14, 32);
        WriteLevel(ProfileManager.GetArrowLevel(Arrow));
    }

    /// <summary>Where the word has no room, the number says it alone.</summary>
    private void WriteLevel(int level)
    {
        parts.Level.MinFontSize = 0;
        parts.Level.Text = $"{Localization.Get("lbl_Level")} {level}";
        if (parts.Level.PreferredWidth * SmallestLevel / LevelSize > parts.Level.Rect.Width) parts.Level.Text = $"{level}";
        parts.Level.MinFontSize = SmallestLevel;
    }

    private void PlaceArrow(float height) => parts.Arrow.Rect.AnchoredPosition = new(0, (Sheath.IsFolded ? FoldedArrowRise : ArrowRise) - Sheath.Back + height);

    private void Place()
    {
        var (sin, cos) = MathF.SinCos(shownTurn * MathF.PI / 180);
        Object.Rect.AnchoredPosition = new(OpenQuiver.Hinge.X + sin * rise, -OpenQuiver.Hinge.Y + cos * rise);
        Object.Rect.LocalAngle = -shownTurn;
        Object.Rect.LocalScale = new(shownDegrees / Sheath.Degrees, 1, 1);
    }

    private sealed record Parts(Button Button, Painting Arrow, Label Level);

    /// <summary>As much of its rectangle as the sheath covers, which is narrower below.</summary>
    private sealed class SheathArea : Graphic
    {
        private readonly Func<Sheath> sheath;

        public SheathArea(Func<Sheath> sheath) => (this.sheath, IsTarget) = (sheath, true);

        protected override object? Look => "";

        protected override void Draw(SKCanvas canvas, Vector2 size) { }

        protected override bool IsHit(Vector2 local) => Rect.Contains(local) && MathF.Abs(local.X) <= sheath().Half * local.Y;
    }
}
