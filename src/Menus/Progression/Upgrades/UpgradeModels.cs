using System.Collections;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>The chosen thing, large in the lamp's light, as the player has it. It can be turned like a figure of paper; arrows and the shield sway by themselves.</summary>
internal sealed class UpgradeModels : UIScript, IDraggable
{
    /// <summary>On the drawing behind the page: how large things are, how high the stump is, and how far the lamp hangs below the middle of a thing.</summary>
    private const float Radius = 250, Stump = Style.H - 908, Lamp = 20;

    /// <summary>How high the middle of a thing is above its foot, and how much room there is round it, in radii.</summary>
    private const float Middle = 1.35f, Room = 2.7f, Reach = 1.25f;

    private const float SlideSeconds = 0.25f, SlideWay = 900, Sway = 35, SwaySpeed = 1.2f, DragDegrees = -0.5f, TurnSeconds = 0.2f;
    private const float HopSeconds = 0.3f, HopHeight = 34, BeatHeight = 12, ShortestRest = 4, LongestRest = 8;
    private const float ShineSeconds = 0.6f, ShineSize = 1.5f, WavesPerSecond = 8, FlagUnit = 1 / 54f * Style.Unit;

    private readonly Dictionary<UpgradeItemType, Model> models;
    private readonly Painting shine;
    private readonly Func<UpgradeItemType, (float Left, float Right)> findRoom;
    private UpgradeItemType current = UpgradeItemType.Bow;
    private ArrowheadType arrow = ArrowheadType.Empty;
    private BowType bow;
    private SKImage? flag;
    private float radius, waves, swaying;
    private bool isDragged;
    private Tween? turning, sliding;

    private UpgradeModels(RectTransform place, PageMaker make, Func<UpgradeItemType, (float Left, float Right)> findRoom)
    {
        this.findRoom = findRoom;
        shine = make.Paper.Paint(place, "Shine", static (p, s) =>
        {
            for (int sheet = 3; sheet >= 0; sheet--)
            {
                float r = s.X * (0.14f + 0.07f * sheet);
                p.Fill(Rarity.Worlds[3].Tone(sheet), Halo.Opening(P(s.X / 2, s.Y / 2), r, r, 3, sheet * 0.5f));
            }
        }, "upgrade shine");
        shine.Alpha = 0;
        models = new()
        {
            [UpgradeItemType.Bow] = Paint("Bow", () => bow, static (p, s, bow) => DrawBow(p, P(s.X / 2, s.Y / 2), HalfOf(s), bow)),
            [UpgradeItemType.Arrows] = Paint("Arrow", () => arrow, static (p, s, arrow) => Gear.Arrow(p, P(s.X / 2, s.Y / 2), HalfOf(s), (ArrowKind)arrow)),
            [UpgradeItemType.Shield] = Paint("Shield", static () => 0, static (p, s, _) => Gear.Shield(p, P(s.X / 2, s.Y / 2), HalfOf(s))),
            [UpgradeItemType.Flag] = Add(new SceneObject("Flag", place).Add(new Sketch { Drawer = DrawFlag, Overhang = Radius })),
            [UpgradeItemType.Heart] = Paint("Heart", static () => 0, static (p, s, _) => Gear.Heart(p, P(s.X / 2, s.Y / 2), HalfOf(s))),
        };

        Model Paint<T>(string name, Func<T> state, Action<Paper, System.Numerics.Vector2, T> draw) => Add(make.Paper.Paint(place, name, state, draw, ("upgrade", name), overhang: 20));

        static float HalfOf(System.Numerics.Vector2 size) => size.X / Reach / 2;

        static Model Add(Graphic picture)
        {
            picture.Object.SetActive(false);
            return new(picture.Rect);
        }
    }

    private Model Shown => models[current];

    /// <summary>It fills the page and lies below all else on it.</summary>
    /// <param name="findRoom">What the page leaves free for an item, from its left edge.</param>
    public static UpgradeModels Build(PageMaker make, RectTransform page, Func<UpgradeItemType, (float Left, float Right)> findRoom)
    {
        var place = new SceneObject("Models", page);
        place.Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(new UpgradeModels(place.Rect, make, findRoom));
    }

    /// <summary>Puts a thing in its place at once.</summary>
    public void ShowModel(UpgradeItemType item)
    {
        StopAllRoutines();
        sliding?.Stop();
        current = item;
        foreach (var model in models.Values) model.Rect.Object.SetActive(model == Shown);
        Place();
        StartRoutine(Idle());
    }

    /// <summary>The former thing makes room for this one, to the side on which its tab isn't.</summary>
    public void SwitchModel(UpgradeItemType item)
    {
        if (item == current) return;
        var former = Shown;
        float way = item < current ? SlideWay : -SlideWay, from = former.Rect.AnchoredPosition.X;
        ShowModel(item);
        former.Rect.Object.SetActive(true);
        float to = Shown.Rect.AnchoredPosition.X;
        sliding = this.Tween(0, 1, SlideSeconds, part =>
        {
            former.MoveTo(from + way * part);
            Shown.MoveTo(to - way * (1 - part));
        }, onEnd: () => former.Rect.Object.SetActive(false));
    }

    public void ShowArrow(ArrowheadType type) => arrow = type;

    /// <summary>Light breaks out behind the thing, and it jumps for joy.</summary>
    public void PlayUpgradeEffect()
    {
        Hop(HopHeight);
        this.Tween(0, 1, ShineSeconds, way =>
        {
            shine.Rect.LocalScale = new(float.Lerp(0.6f, ShineSize, way));
            shine.Rect.LocalAngle = -40 * way;
            shine.Alpha = MathF.Min(1, 3 * (1 - way));
        }, Engine.Ease.Out);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        turning?.Stop();
        isDragged = true;
    }

    public void OnDrag(PointerEvent pointer) => Turn(Shown.Degrees + DragDegrees * pointer.CanvasDelta.X);

    /// <summary>It doesn't stay with its edge to the player.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        isDragged = false;
        turning = this.Tween(Shown.Degrees, MathF.Round(Shown.Degrees / 180) * 180, TurnSeconds, Turn);
    }

    protected override void OnCreated() => Object.Rect.SizeChanged += Place;

    protected override void OnEnabled()
    {
        var profile = ProfileManager.Profile;
        bow = profile.CustomizationProfile.currentCustomization.bow;
        flag = FlagPicture.IsBlank(profile.FlagRawTexture) ? null : profile.FlagRawTexture;
        isDragged = false;
        shine.Alpha = 0;
        ShowModel(current);
    }

    protected override void OnDisabled()
    {
        if (UIBackground.Exists) UIBackground.I.SetLamp();
    }

    protected override void OnFrame()
    {
        waves += WavesPerSecond * MathF.Abs(Camp.Wind(Time.Now)) * Time.Delta;
        if (isDragged || current is not (UpgradeItemType.Arrows or UpgradeItemType.Shield)) return;
        swaying += SwaySpeed * Time.Delta;
        Turn(Shown.Degrees);
    }

    private void Turn(float degrees)
    {
        Shown.Degrees = degrees;
        PaperMotion.TurnAside(Shown.Rect, degrees + Sway * MathF.Sin(swaying));
    }

    /// <summary>In the middle of what the page leaves free, with the lamp behind it; smaller where that is little.</summary>
    private void Place()
    {
        if (!Object.IsActive) return;
        var size = Object.Rect.Size;
        var (left, right) = findRoom(current);
        float scale = PaperBackground.ScaleIn(size), x = (left + right) / 2;
        radius = MathF.Min(Radius * scale, (right - left) / Room);
        float y = Stump * scale + Middle * radius;
        Shown.Rect.Anchor(0, 0).AnchoredPosition = shine.Rect.Anchor(0, 0).AnchoredPosition = new(x, y);
        Shown.Rect.SizeDelta = shine.Rect.SizeDelta = new(2 * Reach * radius);
        turning?.Stop();
        swaying = 0;
        Turn(0);
        UIBackground.I.SetLamp(P(Style.W / 2 + (x - size.X / 2) / scale, Style.H - y / scale + Lamp));
    }

    /// <summary>The heart beats now and then.</summary>
    private IEnumerator Idle()
    {
        while (current == UpgradeItemType.Heart)
        {
            yield return Wait.Seconds(Rnd.Random(ShortestRest, LongestRest));
            Hop(BeatHeight);
            yield return Wait.Seconds(HopSeconds);
            Hop(BeatHeight);
        }
    }

    private void Hop(float height)
    {
        var rect = Shown.Rect;
        float rest = shine.Rect.AnchoredPosition.Y;
        this.Tween(0, 1, HopSeconds, way => rect.AnchoredPosition = rect.AnchoredPosition with { Y = rest + height * MathF.Sin(way * MathF.PI) }, Engine.Ease.Linear);
    }

    private static void DrawBow(Paper p, SKPoint at, float r, BowType bow)
    {
        if (bow == BowType.BowSimple) Gear.Bow(p, at, r);
        else ItemPictures.Find($"{bow}")!(p, at, r);
    }

    /// <summary>With what the player has stuck on it. Its pole stands on the stump.</summary>
    private void DrawFlag(SKCanvas canvas, System.Numerics.Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Swamp);
        float unit = radius * FlagUnit;
        canvas.ClipRect(new(-size.X, -size.Y, 2 * size.X, size.Y / 2 + Middle * radius));
        var foot = P(size.X / 2 - radius * 0.56f, size.Y / 2 - radius * 0.96f + Flag.Height * unit);
        Flag.Draw(paper, foot, Team.You, MathF.Abs(Camp.Wind(Time.Now)), waves, flag, unit);
    }

    private sealed record Model(RectTransform Rect)
    {
        public float Degrees { get; set; }

        public void MoveTo(float x) => Rect.AnchoredPosition = Rect.AnchoredPosition with { X = x };
    }
}
