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
/// The level map: one road through all worlds, with what each level brings. Here the player fetches it: his archer walks from one new level to the next. Whoever leaves
/// before the last one finds the rest at his next visit.
/// </summary>
public sealed class LevelMapPopup : UiScreen
{
    public const string PageName = "LevelMapScreen";

    private const string Music = EnvironmentManager.MenuTheme, Filling = "MapProgress";
    private const float BeforeFirst = 0.75f, PopupSeconds = 0.5f, WalkSeconds = 0.9f, ReachSeconds = 0.5f, BeforeReward = 0.5f, AfterReward = 0.6f, FillSeconds = 0.5f, QuietMusic = 0.6f;

    /// <summary>The road is seen so far ahead of the player before he sets out.</summary>
    private const float Ahead = 0.5f;

    /// <summary>Widths of the screen from its middle to the farthest land that is kept.</summary>
    private const float FarthestLand = 1.8f;

    /// <summary>Room behind the last level.</summary>
    private const float Rest = 450;

    private readonly Parts parts;
    private readonly List<ZonePanel> zones = [];
    private readonly List<StagePanel> stages = [];
    private LevelRoad road = null!;
    private LevelWalker walker = null!;
    private LevelMapTop? top;
    private SKImage? flag;
    private float? musicVolume;

    /// <summary>What was in the middle of the screen before the window got another size.</summary>
    private float seen;

    private LevelMapPopup(Parts parts)
    {
        this.parts = parts;
        parts.Scroll.ValueChanged += _ => OnScrollUpdate();
        parts.Scroll.Viewport.SizeChanged += () => Fit(seen);
    }

    /// <summary>All that was to be fetched has been, and the road ends where the player's experience does.</summary>
    public event Action? ProgressShown;

    public event Action<StageClickInfo>? StageClicked;

    public override string ScreenName => PageName;

    private static ProfileData Profile => ProfileManager.Profile;

    private static int LastLevel => ConfigProvider.GetLevelExp().Count;

    private RectTransform Land => parts.Scroll.Content;

    private float Scale => Land.LocalScale.X;

    /// <summary>The place of the map in the middle of the screen.</summary>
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

    /// <summary>Not before somebody wants to see it: it is large.</summary>
    private SceneObject BuildLand()
    {
        RectTransform lands = AddLayer("Lands"), roads = AddLayer("Road"), names = AddLayer("Names"), places = AddLayer("Levels");
        float left = LevelLand.Start;
        for (int number = 1; number <= GlobalValues.ZoneCount; number++)
        {
            int levels = SettingsProvider.GetLevelZoneSettings(number).NumOfLevels;
            float right = LevelLand.At(stages.Count + levels).X + (number < GlobalValues.ZoneCount ? LevelLand.Step / 2 : Rest);
            var zone = ZonePanel.Build(lands, names, number, left, right, zones);
            for (int i = 0; i < levels; i++)
            {
                var stage = StagePanel.Build(zone.World, places, stages.Count + 1);
                stage.Clicked += click => StageClicked.Raise(click);
                stages.Add(stage);
            }
            zones.Add(zone);
            left = right;
        }
        Land.Anchor(0, 1).SizeDelta = new(left, Style.H);
        road = LevelRoad.Build(PaperWorld.Castle, roads, stages.Count);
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
        int level = Profile.PlayerLevel, shown = Math.Min(level, LastLevel - 1), from = ProfileManager.GetTotalExpForLevel(shown), need = ProfileManager.GetTotalExpForLevel(shown + 1) - from;
        TakeWorld(walker.World);
        top!.Show(level, Profile.PlayerExp - from, need);
        EventSystem.Current.FirstSelected = stages[Math.Min(Profile.PlayerLevelReward, stages.Count - 1)].Button.Object;
    }

    /// <summary>What lies over the map, and popups and tips, look like the zone where the player stands.</summary>
    private void TakeWorld(PaperWorld world)
    {
        UIManager.I.World = world;
        if (top?.World == world) return;
        top?.Object.DestroyNow();
        top = Templates.Build(() => LevelMapTop.Build(Object.Rect, world, Leave));
    }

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

    /// <summary>The player's level with the part of the next one that he has; on the last one the way is whole.</summary>
    private static float FindEnd()
    {
        int level = Profile.PlayerLevel, from = ProfileManager.GetTotalExpForLevel(level), to = ProfileManager.GetTotalExpForLevel(level + 1);
        return level + (level < LastLevel ? Math.Clamp((Profile.PlayerExp - from) / (float)(to - from), 0, 1) : Rest / LevelLand.Step + 1);
    }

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

    /// <summary>The ribbon on the road grows, and can be heard if it has a way to go. The player is never ahead of it.</summary>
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

    /// <summary>Whatever else waits, waits for the next visit.</summary>
    private void Leave()
    {
        StopAllRoutines();
        UITransitionEffect.I.PlayTransition(UiController.BackScreen);
    }

    /// <summary>The land is as high as the window.</summary>
    /// <param name="middle">What stays in the middle.</param>
    private void Fit(float middle)
    {
        float scale = parts.Scroll.Viewport.Height / Style.H;
        Land.LocalScale = new(scale, scale, 1);
        MoveTo(middle);
    }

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

    /// <summary>Lands are painted one after the other, the nearest first, so that enough processors are left for the frames that are shown meanwhile.</summary>
    private void PrepareLands()
    {
        float view = parts.Scroll.Viewport.Width / Scale, middle = Middle;
        foreach (var zone in zones.OrderBy(zone => zone.DistanceTo(middle)))
        {
            float distance = zone.DistanceTo(middle);
            if (distance > FarthestLand * view) zone.Forget();
            else if (!zone.Prepare(Canvas.PixelsPerUnit * Scale, isSeen: distance < view / 2)) break;
        }
    }

    private sealed record Parts(ScrollView Scroll, SceneObject Blocker);
}
