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

/// <summary>
/// Large image of the selected item in the workshop, in front of the lamp in the background. The player can drag the item to rotate it.
/// Arrows and the shield also sway on their own.
/// </summary>
internal sealed class UpgradeModels : UIScript, IDraggable
{
    /// <summary>Radius of an item at full size, in units of the 1920 × 1080 background. Items shrink if space is tight.</summary>
    private const float Radius = 250;

    /// <summary>
    /// Distance from the bottom of the 1920 × 1080 background to the top of the tree stump below the item, in background units.
    /// </summary>
    private const float StumpHeight = Style.H - 908;

    /// <summary>Distance from the centre of an item down to the lamp behind it, in units of the 1920 × 1080 background.</summary>
    private const float LampOffset = 20;

    /// <summary>Height of an item's centre above the tree stump, as a multiple of the item's radius.</summary>
    private const float CenterHeight = 1.35f;

    /// <summary>Minimum width that an item needs, as a multiple of its radius. The item shrinks if there is less space.</summary>
    private const float MinSpace = 2.7f;

    /// <summary>Half the width of an item's image, as a multiple of the item's radius.</summary>
    private const float PictureRadius = 1.25f;

    private const float SlideSeconds = 0.25f, SlideDistance = 900;

    /// <summary>Maximum angle by which arrows and the shield sway to either side, in degrees.</summary>
    private const float SwayDegrees = 35;

    /// <summary>Angular frequency of the sway, in radians per second.</summary>
    private const float SwaySpeed = 1.2f;

    /// <summary>Rotation per canvas unit dragged, in degrees.</summary>
    private const float DragDegrees = -0.5f;

    private const float TurnSeconds = 0.2f;
    private const float HopSeconds = 0.3f, HopHeight = 34, BeatHeight = 12;

    /// <summary>Minimum and maximum pause between the heart's double beats, in seconds.</summary>
    private const float MinBeatPause = 4, MaxBeatPause = 8;

    private const float ShineSeconds = 0.6f, ShineScale = 1.5f;

    /// <summary>Speed of the flag's wave animation in full wind, in radians per second.</summary>
    private const float WaveSpeed = 8;

    /// <summary>Scale of the flag: length of a world unit, as a multiple of the item's radius.</summary>
    private const float FlagScale = 1 / 54f * Style.WorldUnit;

    private readonly Dictionary<UpgradeItemType, Model> models;
    private readonly Painting shine;
    private readonly Func<UpgradeItemType, (float Left, float Right)> findFreeSpace;
    private UpgradeItemType current = UpgradeItemType.Bow;
    private ArrowheadType arrow = ArrowheadType.Empty;
    private BowType bow;
    private SKImage? flag;
    private float radius;

    /// <summary>Phase of the flag's wave animation, in radians.</summary>
    private float wavePhase;

    /// <summary>Phase of the sway animation of arrows and the shield, in radians.</summary>
    private float swayPhase;

    private bool isDragged;
    private Tween? turnTween, slideTween;

    private UpgradeModels(RectTransform place, PageMaker make, Func<UpgradeItemType, (float Left, float Right)> findFreeSpace)
    {
        this.findFreeSpace = findFreeSpace;
        shine = make.Paper.Paint(place, "Shine", static (p, s) =>
        {
            for (int sheet = 3; sheet >= 0; sheet--)
            {
                float r = s.X * (0.14f + 0.07f * sheet);
                p.Fill(Rarity.Worlds[3].Tone(sheet), Halo.GetOutline(P(s.X / 2, s.Y / 2), r, r, 3, sheet * 0.5f));
            }
        }, "upgrade shine");
        shine.Alpha = 0;

        models = new()
        {
            [UpgradeItemType.Bow] = Paint("Bow", () => bow, static (p, s, bow) => DrawBow(p, P(s.X / 2, s.Y / 2), GetRadius(s), bow)),
            [UpgradeItemType.Arrows] = Paint("Arrow", () => arrow, static (p, s, arrow) => Gear.Arrow(p, P(s.X / 2, s.Y / 2), GetRadius(s), (ArrowKind)arrow)),
            [UpgradeItemType.Shield] = Paint("Shield", static () => 0, static (p, s, _) => Gear.Shield(p, P(s.X / 2, s.Y / 2), GetRadius(s))),
            [UpgradeItemType.Flag] = Add(new SceneObject("Flag", place).Add(new Sketch { Drawer = DrawFlag, Overhang = Radius })),
            [UpgradeItemType.Heart] = Paint("Heart", static () => 0, static (p, s, _) => Gear.Heart(p, P(s.X / 2, s.Y / 2), GetRadius(s))),
        };

        Model Paint<T>(string name, Func<T> state, Action<Paper, System.Numerics.Vector2, T> draw) =>
            Add(make.Paper.Paint(place, name, state, draw, ("upgrade", name), overhang: 20));

        static float GetRadius(System.Numerics.Vector2 size) => size.X / PictureRadius / 2;

        static Model Add(Graphic picture)
        {
            picture.Object.SetActive(false);
            return new(picture.Rect);
        }
    }

    private Model CurrentModel => models[current];

    /// <summary>
    /// Creates the images of all items. Call this before adding anything else to the page, so that the items are drawn at the back.
    /// </summary>
    /// <param name="make">Factory for the images.</param>
    /// <param name="page">The workshop's page.</param>
    /// <param name="findFreeSpace">
    /// Returns the left and right edges of the free space for an item, in canvas units from the left edge of the page.
    /// </param>
    public static UpgradeModels Build(PageMaker make, RectTransform page, Func<UpgradeItemType, (float Left, float Right)> findFreeSpace)
    {
        var place = new SceneObject("Models", page);
        place.Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(new UpgradeModels(place.Rect, make, findFreeSpace));
    }

    /// <summary>Shows an item immediately, without sliding.</summary>
    public void ShowModel(UpgradeItemType item)
    {
        StopAllRoutines();
        slideTween?.Stop();
        current = item;
        foreach (var model in models.Values) model.Rect.Object.SetActive(model == CurrentModel);
        Place();
        StartRoutine(Idle());
    }

    /// <summary>Slides in another item, from the left if its tab is above the current one, otherwise from the right.</summary>
    public void SwitchModel(UpgradeItemType item)
    {
        if (item == current) return;
        var former = CurrentModel;
        float slideOffset = item < current ? SlideDistance : -SlideDistance;
        float from = former.Rect.AnchoredPosition.X;
        ShowModel(item);
        former.Rect.Object.SetActive(true);

        slideTween = this.Tween(0, 1, SlideSeconds, progress =>
        {
            former.MoveTo(from + slideOffset * progress);
            CurrentModel.MoveTo(shine.Rect.AnchoredPosition.X - slideOffset * (1 - progress));
        }, onEnd: () => former.Rect.Object.SetActive(false));
    }

    /// <summary>Sets the arrow type to show when the arrows tab is selected.</summary>
    public void ShowArrow(ArrowheadType type) => arrow = type;

    /// <summary>Plays the upgrade animation: the item hops in front of a burst of light.</summary>
    public void PlayUpgradeEffect()
    {
        Hop(HopHeight);
        this.Tween(0, 1, ShineSeconds, progress =>
        {
            shine.Rect.LocalScale = new(float.Lerp(0.6f, ShineScale, progress));
            shine.Rect.LocalAngle = -40 * progress;
            shine.Alpha = MathF.Min(1, 3 * (1 - progress));
        }, Engine.Ease.Out);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        turnTween?.Stop();
        isDragged = true;
    }

    public void OnDrag(PointerEvent pointer) => Turn(CurrentModel.Degrees + DragDegrees * pointer.CanvasDelta.X);

    /// <summary>Turns the item to its front or back, whichever is closer, so that it never stays edge-on.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        isDragged = false;
        turnTween = this.Tween(CurrentModel.Degrees, MathF.Round(CurrentModel.Degrees / 180) * 180, TurnSeconds, Turn);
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
        wavePhase = (wavePhase + WaveSpeed * MathF.Abs(Camp.GetWind(Time.WrappedNow)) * Time.Delta) % MathF.Tau;
        if (isDragged || current is not (UpgradeItemType.Arrows or UpgradeItemType.Shield)) return;
        swayPhase += SwaySpeed * Time.Delta;
        Turn(CurrentModel.Degrees);
    }

    private void Turn(float degrees)
    {
        CurrentModel.Degrees = degrees;
        PaperMotion.RotateY(CurrentModel.Rect, degrees + SwayDegrees * MathF.Sin(swayPhase));
    }

    /// <summary>Centres the item in the free space and moves the background's lamp behind it. Shrinks the item if space is tight.</summary>
    private void Place()
    {
        if (!Object.IsActive) return;
        var size = Object.Rect.Size;
        var (left, right) = findFreeSpace(current);
        float scale = PaperBackground.GetScale(size);
        float x = (left + right) / 2;
        radius = MathF.Min(Radius * scale, (right - left) / MinSpace);
        float y = StumpHeight * scale + CenterHeight * radius;

        CurrentModel.Rect.Anchor(0, 0).AnchoredPosition = shine.Rect.Anchor(0, 0).AnchoredPosition = new(x, y);
        CurrentModel.Rect.SizeDelta = shine.Rect.SizeDelta = new(2 * PictureRadius * radius);

        turnTween?.Stop();
        swayPhase = 0;
        Turn(0);
        UIBackground.I.SetLamp(P(Style.W / 2 + (x - size.X / 2) / scale, Style.H - y / scale + LampOffset));
    }

    /// <summary>Makes the heart beat twice every few seconds. Does nothing for other items.</summary>
    private IEnumerator Idle()
    {
        while (current == UpgradeItemType.Heart)
        {
            yield return Wait.Seconds(Rnd.Random(MinBeatPause, MaxBeatPause));
            Hop(BeatHeight);
            yield return Wait.Seconds(HopSeconds);
            Hop(BeatHeight);
        }
    }

    private void Hop(float height)
    {
        var rect = CurrentModel.Rect;
        this.Tween(0, 1, HopSeconds, progress =>
        {
            float y = shine.Rect.AnchoredPosition.Y + height * MathF.Sin(progress * MathF.PI);
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = y };
        }, Engine.Ease.Linear);
    }

    private static void DrawBow(Paper p, SKPoint at, float r, BowType bow)
    {
        if (bow == BowType.BowSimple) Gear.Bow(p, at, r);
        else ItemPictures.Find($"{bow}")!(p, at, r);
    }

    /// <summary>Draws the player's flag, with its pole cut off at the tree stump.</summary>
    private void DrawFlag(SKCanvas canvas, System.Numerics.Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Swamp);
        float unit = radius * FlagScale;
        canvas.ClipRect(new(-size.X, -size.Y, 2 * size.X, size.Y / 2 + CenterHeight * radius));
        var foot = P(size.X / 2 - radius * 0.56f, size.Y / 2 - radius * 0.96f + Flag.PoleHeight * unit);
        Flag.Draw(paper, foot, Team.You, MathF.Abs(Camp.GetWind(Time.WrappedNow)), wavePhase, flag, unit);
    }

    private sealed record Model(RectTransform Rect)
    {
        /// <summary>Angle by which the player has turned the item, in degrees.</summary>
        public float Degrees { get; set; }

        public void MoveTo(float x) => Rect.AnchoredPosition = Rect.AnchoredPosition with { X = x };
    }
}
