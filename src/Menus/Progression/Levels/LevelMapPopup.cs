using System.Collections;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// The level map: a road through all worlds, with the reward of each level. The player's archer walks to each newly reached level, and the
/// player receives its reward. If the player leaves early, the remaining rewards wait for the next visit.
/// </summary>
public sealed class LevelMapPopup : UiScreen
{
    public const string PageName = "LevelMapScreen";

    private const string Music = EnvironmentManager.MenuTheme;
    private const string Filling = "MapProgress";

    private const float BeforeFirst = 0.75f;
    private const float WalkSeconds = 0.9f;
    private const float ReachSeconds = 0.5f;
    private const float BeforeReward = 0.5f;
    private const float AfterReward = 0.6f;
    private const float FillSeconds = 0.5f;

    /// <summary>Time until an opening reward popup hides the map, in seconds.</summary>
    private const float PopupSeconds = 0.5f;

    /// <summary>Music volume while a reward is shown.</summary>
    private const float QuietMusic = 0.6f;

    /// <summary>How far the completed part of the road extends beyond the archer before they set out, in levels.</summary>
    private const float Ahead = 0.5f;

    /// <summary>Maximum distance between the centre of the screen and a zone whose picture stays in memory, in screen widths.</summary>
    private const float FarthestLand = 1.8f;

    /// <summary>Distance from the last level to the end of the map, in canvas units.</summary>
    private const float Rest = 450;

    private readonly Parts parts;
    private readonly List<ZonePanel> zones = [];
    private readonly List<StagePanel> stages = [];
    private LevelRoad road = null!;
    private LevelWalker walker = null!;
    private LevelMapTop? top;
    private SKImage? flag;

    /// <summary>Music volume to restore after a reward has been shown, or null if the volume is unchanged.</summary>
    private float? musicVolume;

    /// <summary>Map position at the centre of the screen, in canvas units. Restored after the window has been resized.</summary>
    private float seen;

    private LevelMapPopup(Parts parts)
    {
        this.parts = parts;
        parts.Scroll.ValueChanged += _ => OnScrollUpdate();
        parts.Scroll.Viewport.SizeChanged += () => Fit(seen);
    }

    /// <summary>Raised when all available rewards have been claimed and the road shows the player's current progress.</summary>
    public event Action? ProgressShown;

    public event Action<StageClickInfo>? StageClicked;

    public override string ScreenName => PageName;

    private static ProfileData Profile => ProfileManager.Profile;

    private static int LastLevel => ConfigProvider.GetLevelExp().Count;

    private RectTransform Land => parts.Scroll.Content;

    private float Scale => Land.LocalScale.X;

    /// <summary>Map position currently at the centre of the screen, in canvas units.</summary>
    private float Middle => (parts.Scroll.Viewport.Width / 2 - Land.AnchoredPosition.X) / Scale;

    public static void Build(UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var scroll = ScrollView.Create(page, "Map", horizontal: true, vertical: false);
        scroll.Limit = ScrollLimit.Clamped;
        var blocker = new SceneObject("Blocker", page);
        blocker.Rect.Stretch();
        blocker.Add<HitArea>();

        page.Object.Add(new LevelMapPopup(new(scroll, blocker)));
        page.Object.Add<LevelMapPopupObserver>();
    }

    public override void OnOpen()
    {
        ArcherMenuModel.I.SetPoseImmediately(ArcherMenuModel.Home);
        ArcherMenuModel.I.SetVisible(false);
        UIBackground.I.SetBackground(BackgroundKind.Camp);
        base.OnOpen();
        if (stages.Count == 0) Templates.Build(BuildLand);
        Refresh();
        if (Profile.LevelRewardIsAvailable) StartRoutine(HandOut());
        else ShowProgress();
    }

    protected override void OnFrame() => PrepareLands();

    protected override void OnDisabled()
    {
        StopAllRoutines();
        SoundManager.StopOwnedSound(this, Filling);
        RestoreMusic();
    }

    /// <summary>Creates the map. Only called when the page is first opened, because the map is large.</summary>
    private SceneObject BuildLand()
    {
        var landLayer = AddLayer("Lands");
        var roadLayer = AddLayer("Road");
        var nameLayer = AddLayer("Names");
        var levelLayer = AddLayer("Levels");

        float left = LevelLand.Start;
        for (int number = 1; number <= GlobalValues.ZoneCount; number++)
        {
            int levels = SettingsProvider.GetLevelZoneSettings(number).NumOfLevels;
            float right = LevelLand.At(stages.Count + levels).X + (number < GlobalValues.ZoneCount ? LevelLand.Step / 2 : Rest);
            var zone = ZonePanel.Build(landLayer, nameLayer, number, left, right, zones);
            for (int i = 0; i < levels; i++)
            {
                var stage = StagePanel.Build(zone.World, levelLayer, stages.Count + 1);
                stage.Clicked += click => StageClicked.Raise(click);
                stages.Add(stage);
            }
            zones.Add(zone);
            left = right;
        }

        Land.Anchor(0, 1).SizeDelta = new(left, Style.H);
        road = LevelRoad.Build(PaperWorld.Castle, roadLayer, stages.Count);
        walker = LevelWalker.Build(Land);
        return Land.Object;

        RectTransform AddLayer(string name) => new SceneObject(name, Land).Rect.Stretch();
    }

    private void Refresh()
    {
        parts.Blocker.SetActive(false);
        flag = FlagPicture.IsBlank(Profile.FlagRawTexture) ? null : Profile.FlagRawTexture;
        foreach (var stage in stages) stage.UpdateState(flag);
        walker.Dress();
        Stand(Profile.PlayerLevelReward);
        Fit(LevelLand.At(walker.At).X);
        OnScrollUpdate();

        int level = Profile.PlayerLevel;
        int shown = Math.Min(level, LastLevel - 1);     // on the last level, the bar stays full
        int from = ProfileManager.GetTotalExpForLevel(shown);
        int need = ProfileManager.GetTotalExpForLevel(shown + 1) - from;
        TakeWorld(walker.World);
        top!.Show(level, Profile.PlayerExp - from, need);

        EventSystem.Current.FirstSelected = stages[Math.Min(Profile.PlayerLevelReward, stages.Count - 1)].Button.Object;
    }

    /// <summary>Applies the colours of a world to the controls above the map, and to popups and tooltips.</summary>
    private void TakeWorld(PaperWorld world)
    {
        UIManager.I.World = world;
        if (top?.World == world) return;
        top?.Object.DestroyNow();
        top = Templates.Build(() => LevelMapTop.Build(Object.Rect, world, Leave));
    }

    /// <summary>Places the archer on the road. 2.5 is halfway between levels 2 and 3.</summary>
    private void Stand(float level)
    {
        walker.At = level;
        walker.World = zones.Last(zone => zone.Left <= LevelLand.At(level).X).World;
    }

    private void ShowProgress()
    {
        road.End = FindEnd();
        ProgressShown.Raise();
    }

    /// <summary>
    /// Returns how far the road is completed, in levels, including the progress towards the next one. On the last level, the whole road is
    /// completed.
    /// </summary>
    private static float FindEnd()
    {
        int level = Profile.PlayerLevel;
        if (level >= LastLevel) return level + (Rest / LevelLand.Step + 1);

        int from = ProfileManager.GetTotalExpForLevel(level);
        int to = ProfileManager.GetTotalExpForLevel(level + 1);
        return level + Math.Clamp((Profile.PlayerExp - from) / (float)(to - from), 0, 1);
    }

    /// <summary>Walks the archer to each newly reached level and gives the player its reward.</summary>
    private IEnumerator HandOut()
    {
        parts.Blocker.SetActive(true);
        road.End = walker.At + Ahead;
        LevelUpPopup.Prepare(Profile.PlayerLevelReward + 1);
        while (UITransitionEffect.I.IsPlaying) yield return null;
        yield return Wait.Seconds(BeforeFirst);

        while (Profile.LevelRewardIsAvailable)
        {
            int level = Profile.PlayerLevelReward + 1;
            LevelUpPopup.Prepare(level);
            stages[level - 2].PlayDone();
            RunDelayed(ReachSeconds, stages[level - 1].PlayReach);
            yield return Walk(level);
            walker.Play(LevelWalker.Cheer);
            yield return Wait.Seconds(BeforeReward);

            musicVolume = SoundManager.GetMusicVolume(Music);
            SoundManager.SetMusicVolume(Music, QuietMusic);
            bool? isLeaving = null;
            LevelUpPopup.ShowLevel(level, leaves => isLeaving = leaves);
            yield return Wait.Seconds(PopupSeconds);
            foreach (var stage in stages.Skip(level - 1).Take(2)) stage.UpdateState(flag);
            while (isLeaving is null) yield return null;

            RestoreMusic();
            walker.Play(LevelWalker.Rest);
            if (isLeaving.Value)
            {
                Leave();
                yield break;
            }
            yield return Wait.Seconds(AfterReward);
        }

        parts.Blocker.SetActive(false);
        yield return Fill(FillSeconds, FindEnd());
        ProgressShown.Raise();
    }

    private IEnumerator Walk(int level)
    {
        float from = walker.At;
        walker.Play(LevelWalker.Walk);
        yield return Fill(WalkSeconds, level, way =>
        {
            Stand(float.Lerp(from, level, way));
            MoveTo(LevelLand.At(walker.At).X);
        });
    }

    /// <summary>
    /// Extends the completed part of the road up to a level, with a sound if it grows. The completed part always reaches at least as far as
    /// the archer.
    /// </summary>
    /// <param name="seconds">Duration in seconds.</param>
    /// <param name="to">Level up to which the road is completed.</param>
    /// <param name="step">Called every frame with the progress, from 0 to 1.</param>
    private IEnumerator Fill(float seconds, float to, Action<float>? step = null)
    {
        float from = road.End;
        var sound = to > from ? SoundManager.PlayOwnedSound(this, Filling, loop: true) : null;
        for (float time = 0; time < seconds;)
        {
            time += Time.Delta;
            float way = Math.Clamp(time / seconds, 0, 1);
            step?.Invoke(way);
            road.End = MathF.Max(float.Lerp(from, to, way), walker.At);
            sound?.Pitch = 1 + way / 2;
            yield return null;
        }
        SoundManager.StopOwnedSound(this, Filling);
    }

    private void RestoreMusic()
    {
        if (musicVolume is { } volume) SoundManager.SetMusicVolume(Music, volume);
        musicVolume = null;
    }

    /// <summary>Leaves the page. Rewards that haven't been claimed wait for the next visit.</summary>
    private void Leave()
    {
        StopAllRoutines();
        UITransitionEffect.I.PlayTransition(UiController.BackScreen);
    }

    /// <summary>Scales the map to the height of the window.</summary>
    /// <param name="middle">Map position to show at the centre of the screen, in canvas units.</param>
    private void Fit(float middle)
    {
        float scale = parts.Scroll.Viewport.Height / Style.H;
        Land.LocalScale = new(scale, scale, 1);
        MoveTo(middle);
    }

    /// <summary>Scrolls a map position to the centre of the screen, or as close as the ends of the map allow.</summary>
    private void MoveTo(float middle)
    {
        float view = parts.Scroll.Viewport.Width;
        parts.Scroll.StopMovement();
        parts.Scroll.HorizontalNormalizedPosition = Math.Clamp((middle * Scale - view / 2) / (Land.Width * Scale - view), 0, 1);
    }

    private void OnScrollUpdate()
    {
        float half = parts.Scroll.Viewport.Width / Scale / 2;
        seen = Middle;
        foreach (var zone in zones) zone.UpdateNamePosition(seen - half, seen + half);
    }

    /// <summary>
    /// Paints the land of nearby zones and frees the land of distant ones. Paints one zone at a time, nearest first, so that enough
    /// processor time is left to draw frames.
    /// </summary>
    private void PrepareLands()
    {
        float view = parts.Scroll.Viewport.Width / Scale;
        float middle = Middle;
        foreach (var zone in zones.OrderBy(zone => zone.DistanceTo(middle)))
        {
            float distance = zone.DistanceTo(middle);
            if (distance > FarthestLand * view) zone.Forget();
            else if (!zone.Prepare(Canvas.PixelsPerUnit * Scale, isSeen: distance < view / 2)) break;
        }
    }

    private sealed record Parts(ScrollView Scroll, SceneObject Blocker);
}
