using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// The player's archer and flag, shown behind the menu pages. Each page hides the archer or selects a pose. The archer's eyes follow the
/// mouse pointer.
/// </summary>
public sealed class ArcherMenuModel : SingleBehaviour<ArcherMenuModel>
{
    /// <summary>ID of the main menu pose. Pose IDs start at 1.</summary>
    public const int Home = 1;

    /// <summary>Sorting order of the canvas: above the background and below the menu pages.</summary>
    private const int Order = -9;

    /// <summary>Default scale of the flag, in canvas units per world unit.</summary>
    private const float FlagUnit = Style.WorldUnit * 2.05f;

    /// <summary>Speed of the flag's wave animation in full wind, in radians per second.</summary>
    private const float WaveSpeed = 8;

    /// <summary>Minimum distance between the flag and the edge of the window, in canvas units.</summary>
    private const float FlagMargin = 16;

    /// <summary>Minimum and maximum time before the idle archer changes stance, in seconds.</summary>
    private const float MinIdleSeconds = 6, MaxIdleSeconds = 12;

    private static readonly PoseData[] poses =
    [
        new("Home", Camp.ArcherPosition, 152, Camp.FlagPosition, FlagUnit, "hero"),
        new("Aside", P(560, 900), 170, P(290, 906), FlagUnit, "lean"),
        new("Flag", P(1068, 846), Wispling.HeadHeight, P(1000, 846), Style.WorldUnit, "hero", BackgroundOffset: 370),
        new("Head", P(750, 824), 187, P(390, 846), FlagUnit * 1.25f, "hero"),
        new("Bow", P(750, 824), 187, P(390, 846), FlagUnit * 1.25f, "show"),
        new("Talk", P(288, 1190), 236, P(-60, 1190), 0, "hero", BackgroundOffset: 460),
    ];

    private readonly Sketch picture;
    private Wispling archer = new(Team.You);
    private Outfit outfit = new();

    /// <summary>
    /// Current placement of the archer and the flag. Moves gradually to <see cref="targetPlacement"/> when the pose changes.
    /// </summary>
    private PoseData placement = poses[Home - 1];
    private PoseData targetPlacement = poses[Home - 1];

    private SKImage? flag;
    private int currentPose = Home;
    private Tween? moveTween;
    private Tween? turnTween;

    /// <summary>
    /// Rotation of the archer about the vertical axis. The archer faces right at 0 degrees and left at 180 degrees. If only the flag is
    /// shown, it is rotated instead.
    /// </summary>
    private float degrees;

    /// <summary>Phase of the flag's waves, in radians.</summary>
    private float wavePhase;

    private ArcherMenuModel(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
    }

    public static int PoseCount => poses.Length;

    public static void Create()
    {
        var canvas = Canvas.Create(nameof(ArcherMenuModel), order: Order);
        var picture = new SceneObject("Archer", canvas.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Object.Add<PaperFrame>();
        canvas.Object.Add(new ArcherMenuModel(picture));
        FlagstuffMenuController.Build(canvas.Rect);
    }

    public void SetVisible(bool visible) => picture.Object.SetActive(visible);

    /// <summary>Shows the outfit and flag that are saved in the profile.</summary>
    public void DressAsPlayer()
    {
        Wear(ProfileManager.Profile.CustomizationProfile.currentCustomization);
        var texture = ProfileManager.Profile.FlagRawTexture;
        flag = FlagPicture.IsBlank(texture) ? null : texture;
    }

    /// <summary>Shows an outfit on the archer without saving it, for example while the player tries on an item.</summary>
    public void Wear(FullCustomization look)
    {
        archer.Outfit = outfit = look.ToOutfit();
        Bow.Prepare(outfit.Bow);
    }

    /// <summary>Shows another image on the flag until <see cref="DressAsPlayer"/> is called. Pass null for a plain flag.</summary>
    public void ShowFlag(SKImage? picture) => flag = picture;

    public void SetPoseImmediately(int pose)
    {
        currentPose = pose;
        SetPlacement(GetPose(pose));
    }

    /// <summary>Immediately moves the archer and the flag to a custom placement instead of a predefined pose.</summary>
    public void StandAt(PoseData placement)
    {
        currentPose = 0;
        SetPlacement(placement);
    }

    public static PoseData GetPose(int pose) => poses[pose - 1];

    /// <summary>Moves the archer and the flag to a predefined pose. Blurs the background unless the pose is <see cref="Home"/>.</summary>
    /// <param name="pose">ID of the pose, starting at 1.</param>
    /// <param name="duration">Duration of the movement in seconds, or 0 to move immediately.</param>
    public void ChangePose(int pose, float duration) => ChangePose(pose, GetPose(pose), duration);

    /// <summary>
    /// Moves the archer and the flag to a predefined pose, but with a different placement, for example to fit a narrow window.
    /// </summary>
    /// <param name="pose">ID of the pose, starting at 1.</param>
    /// <param name="to">Placement to use instead of the pose's own.</param>
    /// <param name="duration">Duration of the movement in seconds, or 0 to move immediately.</param>
    public void ChangePose(int pose, PoseData to, float duration)
    {
        if (pose == currentPose && to == targetPlacement) return;

        moveTween?.Stop();
        turnTween?.Stop();
        currentPose = pose;
        targetPlacement = to;
        UIBackground.I.SetBlurred(pose != Home, to.BackgroundOffset);

        var from = placement;
        float startDegrees = MathF.IEEERemainder(degrees, 360);
        moveTween = this.Tween(0, 1, duration, progress =>
        {
            placement = from.Towards(to, progress);
            Rotate(startDegrees * (1 - progress) - degrees);
        });

        RestartIdleRoutines(to.Stance);
    }

    /// <summary>
    /// Rotates the archer by an angle about the vertical axis, like a flat paper figure. If only the flag is shown, rotates it instead.
    /// </summary>
    public void Rotate(float degrees)
    {
        int former = Facing;
        this.degrees += degrees;
        if (Facing == former) return;

        archer = Wispling.Still(archer.Motion.Move.Kind, Team.You, outfit, Camp.GetWind(Time.WrappedNow), face: Facing);
    }

    /// <summary>
    /// Rotates the archer to the nearest angle at which the paper figure is parallel to the screen. Call this when the player stops
    /// dragging.
    /// </summary>
    /// <param name="duration">Duration of the rotation, in seconds.</param>
    public void EndRotation(float duration)
    {
        float from = degrees, to = MathF.Round(degrees / 180) * 180;
        turnTween?.Stop();
        turnTween = this.Tween(from, to, duration, now => Rotate(now - degrees));
    }

    /// <summary>Direction in which the archer faces: 1 is right, -1 is left.</summary>
    private int Facing => MathF.Cos(degrees * MathF.PI / 180) < 0 ? -1 : 1;

    protected override void Construct() =>
        Listen(() => SoundManager.MusicEnabled += PlayMusic, () => SoundManager.MusicEnabled -= PlayMusic);

    protected override void CleanUp() { }

    protected override void OnStarted()
    {
        PlayMusic();
        DressAsPlayer();
        Listen(() => ProfileManager.CustomizationChanged += DressAsPlayer, () => ProfileManager.CustomizationChanged -= DressAsPlayer);
    }

    protected override void OnEnabled() => RestartIdleRoutines(placement.Stance);

    protected override void OnFrame()
    {
        if (!picture.Object.IsActive) return;
        wavePhase = (wavePhase + WaveSpeed * MathF.Abs(Camp.GetWind(Time.WrappedNow)) * Time.Delta) % MathF.Tau;
        archer.Motion.LookTarget = FindPointer();
        archer.Step(Time.Delta, Camp.GetWind(Time.WrappedNow));
    }

    private static void PlayMusic() => SoundManager.PlayMusic(EnvironmentManager.MenuTheme, loop: true);

    private void SetPlacement(PoseData at)
    {
        moveTween?.Stop();
        turnTween?.Stop();
        placement = targetPlacement = at;
        Rotate(-degrees);
        RestartIdleRoutines(at.Stance);
    }

    private void RestartIdleRoutines(string stance)
    {
        StopAllRoutines();
        StartRoutine(Idle(stance));
    }

    /// <summary>Alternates between the pose's own stance and another one at random intervals.</summary>
    private IEnumerator Idle(string stance)
    {
        while (true)
        {
            archer.Motion.Play(stance);
            yield return Wait.Seconds(Rnd.Random(MinIdleSeconds, MaxIdleSeconds));
            archer.Motion.Play(stance == "lean" ? "hero" : "lean");
            yield return Wait.Seconds(Rnd.Random(MinIdleSeconds, MaxIdleSeconds));
        }
    }

    /// <summary>
    /// Returns the position of the mouse pointer relative to the archer's feet, in hundredths of the archer's head height. x points in the
    /// direction that the archer faces, and y points up. Returns null if the archer is hidden or faces away from the pointer.
    /// </summary>
    private Vector2? FindPointer()
    {
        if (placement.HeadHeight <= 0) return null;
        var at = Canvas.ToLocal(picture.Rect, Stage.Input.MousePosition) + new Vector2(Style.W, -Style.H) / 2;
        var seen = new Vector2((at.X - placement.Feet.X) * Facing, placement.Feet.Y + at.Y) * (100 / placement.HeadHeight);
        return seen.X > 0 ? seen : null;
    }

    /// <summary>
    /// Returns the position of the flagpole's base. In a narrow window, the flag moves closer to the archer to stay fully visible.
    /// </summary>
    private SKPoint GetPolePosition()
    {
        var window = ((RectTransform)picture.Transform.Parent!).Size;
        float edge = (Style.W - window.X / PaperBackground.GetScale(window)) / 2;
        return P(MathF.Max(placement.FlagPosition.X, edge + FlagMargin + Flag.ClothWidth * placement.FlagUnit), placement.FlagPosition.Y);
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        float facing = MathF.Cos(degrees * MathF.PI / 180);  // 1 is the front, -1 the back
        bool hasArcher = placement.HeadHeight > 0;
        if (placement.FlagUnit > 0) DrawFlag(paper, hasArcher ? 1 : facing);
        if (!hasArcher) return;

        const float minWidth = 0.06f;                       // keeps the archer visible when seen edge-on
        canvas.Translate(placement.Feet.X, placement.Feet.Y);
        canvas.Scale(MathF.Max(minWidth, MathF.Abs(facing)), 1);
        archer.Draw(paper, default, placement.HeadHeight);
    }

    /// <summary>Draws the flag, turned about the vertical axis through the centre of its cloth.</summary>
    /// <param name="paper">Paper to draw on.</param>
    /// <param name="facing">Cosine of the angle: 1 shows the front, 0 the edge and -1 the back.</param>
    private void DrawFlag(Paper paper, float facing)
    {
        var pole = GetPolePosition() + P((facing - 1) / 2 * Flag.ClothWidth * placement.FlagUnit, 0);
        float wind = Camp.GetWind(Time.WrappedNow);
        Flag.Draw(paper, pole, Team.You, facing < 0 ? -wind : wind, wavePhase, flag, placement.FlagUnit, MathF.Abs(facing));
    }
}
