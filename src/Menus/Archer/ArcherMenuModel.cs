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
/// The player's archer behind the menus, dressed as he is, with his flag. Pages show him, hide him and move him from pose to pose; the first page has pose
/// <see cref="Home"/>. He looks at the mouse.
/// </summary>
public sealed class ArcherMenuModel : SingleBehaviour<ArcherMenuModel>
{
    /// <summary>Poses are counted from 1.</summary>
    public const int Home = 1;

    /// <summary>Above the background, below the pages.</summary>
    private const int Order = -9;

    private const float FlagUnit = Style.Unit * 2.05f, WavesPerSecond = 8, FlagMargin = 16;
    private const float ShortestIdle = 6, LongestIdle = 12;

    private static readonly PoseData[] poses =
    [
        new("Home", Camp.Stand, 152, Camp.Pole, FlagUnit, "hero"),
        new("Aside", P(560, 900), 170, P(290, 906), FlagUnit, "lean"),
        new("Flag", P(1068, 846), Wispling.Head, P(1000, 846), Style.Unit, "hero", Aside: 370),
        new("Head", P(750, 824), 187, P(390, 846), FlagUnit * 1.25f, "hero"),
        new("Bow", P(750, 824), 187, P(390, 846), FlagUnit * 1.25f, "show"),
        new("Talk", P(288, 1190), 236, P(-60, 1190), 0, "hero", Aside: 460),
    ];

    private readonly Sketch picture;
    private Wispling archer = new(Team.You);
    private Outfit outfit = new();
    private PoseData place = poses[Home - 1], goal = poses[Home - 1];
    private SKImage? flag;
    private int currentPose = Home;
    private Tween? moving, turning;
    private float degrees, waves;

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

    /// <summary>Puts on him what the player's archer wears, and his flag beside him.</summary>
    public void DressAsPlayer()
    {
        Wear(ProfileManager.Profile.CustomizationProfile.currentCustomization);
        var texture = ProfileManager.Profile.FlagRawTexture;
        flag = FlagPicture.IsBlank(texture) ? null : texture;
    }

    /// <summary>Puts on him what somebody tries.</summary>
    public void Wear(FullCustomization look)
    {
        archer.Outfit = outfit = look.ToOutfit();
        Bow.Prepare(outfit.Bow);
    }

    /// <summary>Puts another flag beside him, until he is dressed as the player again.</summary>
    public void ShowFlag(SKImage? picture) => flag = picture;

    public void SetPoseImmediately(int pose)
    {
        currentPose = pose;
        Stand(GetPose(pose));
    }

    /// <summary>Puts him at once where a page has a place for him that isn't among the poses.</summary>
    public void StandAt(PoseData place)
    {
        currentPose = 0;
        Stand(place);
    }

    public static PoseData GetPose(int pose) => poses[pose - 1];

    /// <summary>He changes his stance at once, and gets there in so many seconds. The camp is blurred behind all poses but the first.</summary>
    public void ChangePose(int pose, float duration) => ChangePose(pose, GetPose(pose), duration);

    /// <param name="pose">The one that he takes.</param>
    /// <param name="to">The same where the page has room for it.</param>
    /// <param name="duration">0 for at once.</param>
    public void ChangePose(int pose, PoseData to, float duration)
    {
        if (pose == currentPose && to == goal) return;
        moving?.Stop();
        turning?.Stop();
        (currentPose, goal) = (pose, to);
        UIBackground.I.SetBlurred(pose != Home, to.Aside);
        var from = place;
        float turned = MathF.IEEERemainder(degrees, 360);
        moving = this.Tween(0, 1, duration, way =>
        {
            place = from.Towards(to, way);
            Rotate(turned * (1 - way) - degrees);
        });
        RestartIdleRoutines(to.Stance);
    }

    /// <summary>Turns him about himself, as a figure of paper turns.</summary>
    public void Rotate(float degrees)
    {
        int former = Face;
        this.degrees += degrees;
        if (Face == former) return;
        archer = new(Team.You, outfit, face: Face);
        archer.Motion.Play(place.Stance);
    }

    /// <summary>Whoever has turned him lets go: he doesn't stand with his edge to the player.</summary>
    public void EndRotation(float duration)
    {
        float from = degrees, to = MathF.Round(degrees / 180) * 180;
        turning?.Stop();
        turning = this.Tween(from, to, duration, now => Rotate(now - degrees));
    }

    private int Face => MathF.Cos(degrees * MathF.PI / 180) < 0 ? -1 : 1;

    protected override void Construct() =>
        Listen(() => SoundManager.MusicEnabled += PlayMusic, () => SoundManager.MusicEnabled -= PlayMusic);

    protected override void CleanUp() { }

    protected override void OnStarted()
    {
        PlayMusic();
        DressAsPlayer();
        Listen(() => ProfileManager.CustomizationChanged += DressAsPlayer, () => ProfileManager.CustomizationChanged -= DressAsPlayer);
    }

    protected override void OnEnabled() => RestartIdleRoutines(place.Stance);

    protected override void OnFrame()
    {
        if (!picture.Object.IsActive) return;
        waves += WavesPerSecond * MathF.Abs(Camp.Wind(Time.Now)) * Time.Delta;
        archer.Motion.Watch = FindPointer();
        archer.Step(Time.Delta, Camp.Wind(Time.Now));
    }

    private static void PlayMusic() => SoundManager.PlayMusic(EnvironmentManager.MenuTheme, loop: true);

    private void Stand(PoseData at)
    {
        moving?.Stop();
        turning?.Stop();
        place = goal = at;
        Rotate(-degrees);
        RestartIdleRoutines(at.Stance);
    }

    private void RestartIdleRoutines(string stance)
    {
        StopAllRoutines();
        StartRoutine(Idle(stance));
    }

    /// <summary>Now and then he shifts his weight.</summary>
    private IEnumerator Idle(string stance)
    {
        while (true)
        {
            archer.Motion.Play(stance);
            yield return Wait.Seconds(Rnd.Random(ShortestIdle, LongestIdle));
            archer.Motion.Play(stance == "lean" ? "hero" : "lean");
            yield return Wait.Seconds(Rnd.Random(ShortestIdle, LongestIdle));
        }
    }

    /// <summary>Where the mouse is, as he sees it.</summary>
    private Vector2? FindPointer()
    {
        if (place.Head <= 0) return null;
        var at = Canvas.ToLocal(picture.Rect, Stage.Input.MousePosition) + new Vector2(Style.W, -Style.H) / 2;
        var seen = new Vector2((at.X - place.Feet.X) * Face, place.Feet.Y + at.Y) * (100 / place.Head);
        return seen.X > 0 ? seen : null;                    // he doesn't look behind him
    }

    /// <summary>In a narrow window the flag moves up to him, so that all of it is seen.</summary>
    private SKPoint FindPole()
    {
        var window = ((RectTransform)picture.Transform.Parent!).Size;
        float edge = (Style.W - window.X / PaperBackground.ScaleIn(window)) / 2;
        return P(MathF.Max(place.Flag.X, edge + FlagMargin + Flag.Length * place.FlagUnit), place.Flag.Y);
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, PaperWorld.Camp);
        if (place.FlagUnit > 0) Flag.Draw(paper, FindPole(), Team.You, Camp.Wind(Time.Now), waves, flag, place.FlagUnit);
        if (place.Head <= 0) return;
        canvas.Translate(place.Feet.X, place.Feet.Y);
        canvas.Scale(MathF.Max(0.06f, MathF.Abs(MathF.Cos(degrees * MathF.PI / 180))), 1);
        archer.Draw(paper, default, place.Head);
    }
}
