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
/// Page with the level map, a road through all worlds with a reward for each player level. The player's archer walks to each newly reached
/// level and collects its reward. If the player leaves early, the remaining rewards wait for the next visit.
/// </summary>
public sealed class LevelMapPopup : UiScreen
{
    public const string PageName = "LevelMapScreen";

    private const string Music = EnvironmentManager.MenuTheme;
    private const string FillSound = "MapProgress";

    private const float FirstWalkDelay = 0.75f;
    private const float WalkSeconds = 0.9f;
    private const float SignLiftDelay = 0.5f;
    private const float RewardDelay = 0.5f;
    private const float NextWalkDelay = 0.6f;
    private const float FillSeconds = 0.5f;

    /// <summary>Time until the reward popup has opened and covers the map, in seconds.</summary>
    private const float PopupOpenSeconds = 0.5f;

    /// <summary>Music volume while a reward is shown, from 0 (silent) to 1 (normal).</summary>
    private const float QuietMusicVolume = 0.6f;

    /// <summary>How far ahead of the archer the road is shown as completed before the archer's first walk, in levels.</summary>
    private const float InitialLead = 0.5f;

    /// <summary>Maximum distance from the centre of the screen at which a zone's landscape is kept in memory, in screen widths.</summary>
    private const float MaxLandDistance = 1.8f;

    /// <summary>Distance from the highest level to the end of the map, in canvas units.</summary>
    private const float EndMargin = 450;

    private readonly Parts parts;
    private readonly List<ZonePanel> zones = [];
    private readonly List<StagePanel> stages = [];
    private LevelRoad road = null!;
    private LevelWalker walker = null!;
    private LevelMapTop? top;
    private SKImage? flag;

    /// <summary>Music volume to restore after a reward has been shown, or null if the volume is unchanged.</summary>
    private float? musicVolume;

    /// <summary>
    /// Most recent map x coordinate at the centre of the screen, in canvas units. Used to keep the view centred when the window is resized.
    /// </summary>
    private float lastViewCentre;

    private LevelMapPopup(Parts parts)
    {
        this.parts = parts;
        parts.Scroll.ValueChanged += _ => OnScrollUpdate();
        parts.Scroll.Viewport.SizeChanged += () => FitToWindow(lastViewCentre);
    }

    /// <summary>Raised when all available rewards have been claimed and the road shows the player's current progress.</summary>
    public event Action? ProgressShown;

    public event Action<StageClickInfo>? StageClicked;

    public override string ScreenName => PageName;

    private static ProfileData Profile => ProfileManager.Profile;

    private static int LastLevel => ConfigProvider.GetLevelExp().Count;

    private RectTransform MapContent => parts.Scroll.Content;

    private float Scale => MapContent.LocalScale.X;

    /// <summary>Map x coordinate currently at the centre of the screen, in canvas units.</summary>
    private float ViewCentre => (parts.Scroll.Viewport.Width / 2 - MapContent.AnchoredPosition.X) / Scale;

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
        if (stages.Count == 0) Templates.Build(BuildMap);
        Refresh();
        if (Profile.LevelRewardIsAvailable) StartRoutine(GiveRewards());
        else ShowProgress();
    }

    protected override void OnFrame() => PrepareZones();

    protected override void OnDisabled()
    {
        StopAllRoutines();
        SoundManager.StopOwnedSound(this, FillSound);
        RestoreMusic();
    }

    /// <summary>Creates the map. This takes a while, so it only happens when the page is first opened.</summary>
    private SceneObject BuildMap()
    {
        var landLayer = AddLayer("Lands");
        var roadLayer = AddLayer("Road");
        var nameLayer = AddLayer("Names");
        var levelLayer = AddLayer("Levels");

        float left = LevelLand.StartX;
        for (int number = 1; number <= GlobalValues.ZoneCount; number++)
        {
            int levels = SettingsProvider.GetLevelZoneSettings(number).NumOfLevels;
            float right = LevelLand.GetLevelPosition(stages.Count + levels).X + (number < GlobalValues.ZoneCount ? LevelLand.LevelDistance / 2 : EndMargin);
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

        MapContent.Anchor(0, 1).SizeDelta = new(left, Style.H);
        road = LevelRoad.Build(PaperWorld.Castle, roadLayer, stages.Count);
        walker = LevelWalker.Build(MapContent);
        return MapContent.Object;

        RectTransform AddLayer(string name) => new SceneObject(name, MapContent).Rect.Stretch();
    }

    private void Refresh()
    {
        parts.Blocker.SetActive(false);
        flag = FlagPicture.IsBlank(Profile.FlagRawTexture) ? null : Profile.FlagRawTexture;
        foreach (var stage in stages) stage.UpdateState(flag);
        walker.UpdateOutfit();
        PlaceArcher(Profile.PlayerLevelReward);
        FitToWindow(LevelLand.GetLevelPosition(walker.LevelPosition).X);
        OnScrollUpdate();

        int level = Profile.PlayerLevel;
        int barLevel = Math.Min(level, LastLevel - 1);      // at the highest level, the bar stays full
        int barStartExp = ProfileManager.GetTotalExpForLevel(barLevel);
        int neededExp = ProfileManager.GetTotalExpForLevel(barLevel + 1) - barStartExp;
        ApplyWorld(walker.World);
        top!.Show(level, Profile.PlayerExp - barStartExp, neededExp);

        EventSystem.Current.FirstSelected = stages[Math.Min(Profile.PlayerLevelReward, stages.Count - 1)].Button.Object;
    }

    /// <summary>Applies the colours of a world to the controls above the map, and to popups and tooltips.</summary>
    private void ApplyWorld(PaperWorld world)
    {
        UIManager.I.World = world;
        if (top?.World == world) return;
        top?.Object.DestroyNow();
        top = Templates.Build(() => LevelMapTop.Build(Object.Rect, world, Leave));
    }

    /// <summary>Places the archer on the road. Level 2.5 is halfway between levels 2 and 3.</summary>
    private void PlaceArcher(float level)
    {
        walker.LevelPosition = level;
        walker.World = zones.Last(zone => zone.Left <= LevelLand.GetLevelPosition(level).X).World;
    }

    private void ShowProgress()
    {
        road.CompletedUntil = GetCompletedUntil();
        ProgressShown.Raise();
    }

    /// <summary>
    /// Returns the level up to which the road is completed. The fraction is the progress towards the next level. At the highest level, the
    /// whole road is completed.
    /// </summary>
    private static float GetCompletedUntil()
    {
        int level = Profile.PlayerLevel;
        if (level >= LastLevel) return level + (EndMargin / LevelLand.LevelDistance + 1);

        int levelExp = ProfileManager.GetTotalExpForLevel(level);
        int nextLevelExp = ProfileManager.GetTotalExpForLevel(level + 1);
        return level + Math.Clamp((Profile.PlayerExp - levelExp) / (float)(nextLevelExp - levelExp), 0, 1);
    }

    /// <summary>Walks the archer to each newly reached level and gives the player its reward.</summary>
    private IEnumerator GiveRewards()
    {
        parts.Blocker.SetActive(true);
        road.CompletedUntil = walker.LevelPosition + InitialLead;
        LevelUpPopup.Prepare(Profile.PlayerLevelReward + 1);
        while (UITransitionEffect.I.IsPlaying) yield return null;
        yield return Wait.Seconds(FirstWalkDelay);

        while (Profile.LevelRewardIsAvailable)
        {
            int level = Profile.PlayerLevelReward + 1;
            LevelUpPopup.Prepare(level);
            stages[level - 2].PlayDone();
            RunDelayed(SignLiftDelay, stages[level - 1].PlayReach);
            yield return Walk(level);
            walker.Play(LevelWalker.Cheer);
            yield return Wait.Seconds(RewardDelay);

            musicVolume = SoundManager.GetMusicVolume(Music);
            SoundManager.SetMusicVolume(Music, QuietMusicVolume);
            bool? isLeaving = null;
            LevelUpPopup.ShowLevel(level, leaves => isLeaving = leaves);
            yield return Wait.Seconds(PopupOpenSeconds);
            foreach (var stage in stages.Skip(level - 1).Take(2)) stage.UpdateState(flag);
            while (isLeaving is null) yield return null;

            RestoreMusic();
            walker.Play(LevelWalker.Rest);
            if (isLeaving.Value)
            {
                Leave();
                yield break;
            }
            yield return Wait.Seconds(NextWalkDelay);
        }

        parts.Blocker.SetActive(false);
        yield return ExtendRoad(FillSeconds, GetCompletedUntil());
        ProgressShown.Raise();
    }

    private IEnumerator Walk(int level)
    {
        float from = walker.LevelPosition;
        walker.Play(LevelWalker.Walk);
        yield return ExtendRoad(WalkSeconds, level, progress =>
        {
            PlaceArcher(float.Lerp(from, level, progress));
            ScrollTo(LevelLand.GetLevelPosition(walker.LevelPosition).X);
        });
    }

    /// <summary>
    /// Animates the completed part of the road until it reaches the given level, with a sound if it gets longer. The completed part always
    /// extends at least to the archer.
    /// </summary>
    /// <param name="seconds">Duration of the animation, in seconds.</param>
    /// <param name="target">Level up to which the road is completed at the end of the animation.</param>
    /// <param name="onProgress">Called every frame with the animation's progress, from 0 to 1.</param>
    private IEnumerator ExtendRoad(float seconds, float target, Action<float>? onProgress = null)
    {
        float from = road.CompletedUntil;
        var sound = target > from ? SoundManager.PlayOwnedSound(this, FillSound, loop: true) : null;
        for (float time = 0; time < seconds;)
        {
            time += Time.Delta;
            float progress = Math.Clamp(time / seconds, 0, 1);
            onProgress?.Invoke(progress);
            road.CompletedUntil = MathF.Max(float.Lerp(from, target, progress), walker.LevelPosition);
            sound?.Pitch = 1 + progress / 2;
            yield return null;
        }
        SoundManager.StopOwnedSound(this, FillSound);
    }

    private void RestoreMusic()
    {
        if (musicVolume is { } volume) SoundManager.SetMusicVolume(Music, volume);
        musicVolume = null;
    }

    /// <summary>Leaves the page. Unclaimed rewards wait for the next visit.</summary>
    private void Leave()
    {
        StopAllRoutines();
        UITransitionEffect.I.PlayTransition(UiController.BackScreen);
    }

    /// <summary>Scales the map to the height of the window.</summary>
    /// <param name="centre">Map x coordinate to show at the centre of the screen, in canvas units.</param>
    private void FitToWindow(float centre)
    {
        float scale = parts.Scroll.Viewport.Height / Style.H;
        MapContent.LocalScale = new(scale, scale, 1);
        ScrollTo(centre);
    }

    /// <summary>Scrolls a map x coordinate to the centre of the screen, or as close as the ends of the map allow.</summary>
    private void ScrollTo(float centre)
    {
        float view = parts.Scroll.Viewport.Width;
        parts.Scroll.StopMovement();
        parts.Scroll.HorizontalNormalizedPosition = Math.Clamp((centre * Scale - view / 2) / (MapContent.Width * Scale - view), 0, 1);
    }

    private void OnScrollUpdate()
    {
        float half = parts.Scroll.Viewport.Width / Scale / 2;
        lastViewCentre = ViewCentre;
        foreach (var zone in zones) zone.UpdateNamePosition(lastViewCentre - half, lastViewCentre + half);
    }

    /// <summary>
    /// Paints the landscapes of nearby zones and frees those of distant ones. Paints one zone at a time, nearest first, to leave enough CPU
    /// time for drawing frames.
    /// </summary>
    private void PrepareZones()
    {
        float view = parts.Scroll.Viewport.Width / Scale;
        float centre = ViewCentre;
        foreach (var zone in zones.OrderBy(zone => zone.DistanceTo(centre)))
        {
            float distance = zone.DistanceTo(centre);
            if (distance > MaxLandDistance * view) zone.FreeLandscape();
            else if (!zone.Prepare(Canvas.PixelsPerUnit * Scale, isOnScreen: distance < view / 2)) break;
        }
    }

    private sealed record Parts(ScrollView Scroll, SceneObject Blocker);
}
