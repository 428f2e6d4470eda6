using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// Header of the battle pass page, showing the season's name. For the current season, it also shows the time left, the player's level, a
/// button for skipping a level, and the page's tabs.
/// </summary>
public sealed class BpHeaderPanel : UIScript
{
    public const float Height = 164;

    /// <summary>Boundary between the season's name and the level, as a fraction of the header's width.</summary>
    private const float NameEnd = 1 / 3f;

    private const float NameLeft = 136;
    private const float NameTop = 34;
    private const float NameHeight = 56;
    private const float NameGap = 20;

    /// <summary>Distance from the top of the header to the season's name when nothing is shown below the name, in canvas units.</summary>
    private const float NameTopAlone = 54;

    private const float LevelRight = 692;
    private const float StarSize = 104;
    private const float BarLeft = 126;
    private const float SkipWidth = 176;
    private const float SkipGap = 16;
    private const float TabsWidth = 528;
    private const float TabsRight = 136;

    private const float FlightSeconds = 1;
    private const int FlightIconCount = 12;

    /// <summary>Remaining season time below which the countdown is shown in <see cref="warningColor"/>.</summary>
    private static readonly TimeSpan warningTime = TimeSpan.FromHours(24);

    private static readonly SKColor warningColor = Style.Rgb(0xFF8A7A);

    private readonly PaperWorld world;
    private readonly Parts parts;
    private BpSeasonNavigation? navigation;
    private Routine? refreshRoutine;
    private bool isPreviousSeason = true;

    private BpHeaderPanel(PaperWorld world, Parts parts)
    {
        (this.world, this.parts) = (world, parts);
        parts.Back.Clicked += BattlePassScreen.CloseScreen;
        parts.Info.Clicked += BpInfoPopup.Show;
        parts.Tabs.SetupDynamicButton(2, OnClick_ChangeTab);
    }

    public TabSwitch Tabs => parts.Tabs;

    public static void Register()
    {
        foreach (var world in SeasonWorlds.Worlds) Templates.Register(SeasonWorlds.GetHeaderPath(world), parent => Build(new(world), (RectTransform)parent!));
    }

    /// <summary>Sets up the header for the given season.</summary>
    /// <param name="nameKey">Localization key of the season's name.</param>
    /// <param name="isPreviousSeason">Whether the season is over.</param>
    /// <param name="navigation">Navigation that shows the tab selected by the player, or null for a past season, which has no tabs.</param>
    internal void Init(string nameKey, bool isPreviousSeason, BpSeasonNavigation? navigation)
    {
        this.isPreviousSeason = isPreviousSeason;
        this.navigation = navigation;
        foreach (var part in new[] { parts.LevelBlock, parts.Tabs.Object, parts.TimeLeftBlock }) part.SetActive(!isPreviousSeason);

        float top = isPreviousSeason ? NameTopAlone : NameTop;
        parts.Name.Rect.OffsetMin = new(NameLeft, -top - NameHeight);
        parts.Name.Rect.OffsetMax = new(-NameGap, -top);
        LocalizationItem.Set(parts.Name, nameKey);

        parts.Tabs.SetTabText(0, Localization.Get("lbl_rewards"));
        parts.Tabs.SetTabText(1, Localization.Get("lbl_quests"));
        if (Object.IsActive) ShowCurrentSeason();
    }

    /// <summary>
    /// Plays an animation of experience icons flying to the experience bar, then fills the bar. The profile must already include the
    /// experience.
    /// </summary>
    /// <param name="from">Start position in canvas world space.</param>
    /// <param name="amount">Experience gained.</param>
    public void FlyExp(Vector3 from, int amount)
    {
        refreshRoutine?.Stop();
        parts.Experience.PlayToCurrent(FlightSeconds);
        parts.Skip.Refresh();
        UIPooldObjects.I.FlyResources(Sprites.Get("Flying/Experience"), FlightIconCount, amount, from, parts.Experience.FlightTarget, FlightSeconds);
    }

    /// <summary>Animates the level and its bar from the displayed progress to the player's current progress.</summary>
    public void ReplayExpAnimation()
    {
        parts.Experience.PlayToCurrent(0);
        parts.Skip.Refresh();
    }

    public void SetTabsVisible(bool visible)
    {
        Tabs.SetTabImmediately(0);
        Tabs.Object.SetActive(visible);
    }

    protected override void OnEnabled()
    {
        BattlePassProfile.ProgressDataUpdated += OnProgressDataUpdated;
        ShowCurrentSeason();
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.ProgressDataUpdated -= OnProgressDataUpdated;
        refreshRoutine = null;
    }

    private static SceneObject Build(PageMaker make, RectTransform parent)
    {
        var world = make.World;
        var band = make.Paper.Paint(parent, "Header", static (p, s) =>
        {
            var top = Shape.Box(-20, -20, s.X + 40, s.Y + 20);
            p.Shadow(12, 8, top);
            p.Cut(p.World.Tone(7.2f), p.World.Tone(5), Shape.P(0, 1), 3, top);
        }, "season header", overhang: 30);
        band.IsPointerTarget = true;
        band.Rect.Pivot = new(0, 1);
        band.Rect.AnchorMin = new(0, 1);
        band.Rect.AnchorMax = new(1, 1);
        band.Rect.AnchoredPosition = default;
        band.Rect.SizeDelta = new(0, Height);

        var back = make.Button(band.Rect, icon: Icon.Back);
        back.Rect.Place(Style.SideMargin, 46, Style.MinTouchSize, Style.MinTouchSize);
        var name = make.Text(band.Rect, "lbl_pass", 40, world.Tone(0));
        (name.Rect.AnchorMin, name.Rect.AnchorMax) = (new(0, 1), new(NameEnd, 1));
        var time = make.Paper.IconLabel(band.Rect, Icon.Clock, "", color: world.Tone(2));
        var end = time.Rect.Parent!.Object;
        end.Rect.Pivot = new(0, 0.5f);
        end.Rect.Anchor(0, 1).AnchoredPosition = new(NameLeft + 2, -112);

        var middle = new SceneObject("Level", band.Rect).Rect.Stretch(right: LevelRight);
        middle.AnchorMin = new(NameEnd, 0);
        var star = new SceneObject("Star", middle).Rect.Place(8, 30, StarSize, StarSize);
        star.Pivot = new(0.5f);
        star.AnchoredPosition += new Vector2(StarSize, -StarSize) / 2;
        var level = new SceneObject("Number", star).Rect.Stretch();
        make.Paper.Icon(level, Icon.Star).Rect.Stretch();
        var number = make.Paper.Text(level, "", align: SKTextAlign.Center);
        number.Wraps = false;
        number.Rect.Stretch(left: 24, right: 24, top: 10);
        var final = new SceneObject("Final", star).Add(new Image { IsPointerTarget = false });
        final.Rect.Stretch();

        var bar = make.Paper.Bar(middle);
        var slot = (RectTransform)bar.Rect.Parent!;
        Spread(slot, 56, 32);
        var text = make.Paper.Text(middle, "", 23, world.Tone(2), heavy: false);
        text.Wraps = false;
        Spread(text.Rect, 96, 36);
        text.Rect.OffsetMin += new Vector2(4, 0);
        var experience = middle.Object.Add(new BpExpProgressBar(new(star, level.Object, number, bar.Object.Add<UIProgressWidth>(), text, final)));
        var skip = BpSkipLevelButton.Build(make, middle);
        Right(skip.Object.Rect, 0, 46, SkipWidth, Style.MinTouchSize);

        var tabs = TabSwitch.Build(make, band.Rect);
        Right(tabs.Object.Rect, TabsRight, 46, TabsWidth, Style.MinTouchSize);
        var info = make.Button(band.Rect, icon: Icon.Info);
        Right(info.Rect, Style.SideMargin, 46, Style.MinTouchSize, Style.MinTouchSize);
        band.Object.Add(new BpHeaderPanel(world, new(back, name, time, end, middle.Object, experience, skip, tabs, info)));
        return band.Object;

        static void Spread(RectTransform rect, float top, float height)
        {
            (rect.AnchorMin, rect.AnchorMax) = (new(0, 1), Vector2.One);
            (rect.OffsetMin, rect.OffsetMax) = (new(BarLeft, -top - height), new(-SkipWidth - SkipGap, -top));
        }

        static void Right(RectTransform rect, float right, float top, float width, float height)
        {
            rect.Pivot = Vector2.One;
            rect.Anchor(1, 1).AnchoredPosition = new(-right, -top);
            rect.SizeDelta = new(width, height);
        }
    }

    private void ShowCurrentSeason()
    {
        if (isPreviousSeason) return;
        StopAllRoutines();
        parts.Experience.Init(showFinalRewardIcon: true);
        parts.Skip.Refresh();
        StartRoutine(UpdateTimeLeft());
    }

    private IEnumerator UpdateTimeLeft()
    {
        while (BattlePassManager.CurrentSeasonSettings is { } season)
        {
            var left = season.EndDate.ToUniversalTime() - TimeManager.UtcNow;
            string text = left.Days == 1 ? TimeManager.I.FormatDaysToMinutes(left) : UITimerCounter.Describe(left);
            parts.Time.Text = Localization.Get("lbl_timeleft").Replace("{0}", text);
            parts.Time.Color = left < warningTime ? warningColor : world.Tone(2);
            yield return Wait.Seconds(1);
        }
    }

    private void OnClick_ChangeTab(int indexTab) => navigation?.ShowTab(Tabs.SelectTab(indexTab));

    /// <summary>Updates the level after all popups have closed, so the player can see the animation.</summary>
    private void OnProgressDataUpdated()
    {
        refreshRoutine?.Stop();
        if (!isPreviousSeason) refreshRoutine = StartRoutine(Follow());

        IEnumerator Follow()
        {
            yield return null;
            while (UIBlurBack.Exists && UIBlurBack.I.IsShown) yield return null;
            parts.Experience.PlayToCurrent(0);
            parts.Skip.Refresh();
        }
    }

    private sealed record Parts(
        Button Back,
        Label Name,
        Label Time,
        SceneObject TimeLeftBlock,
        SceneObject LevelBlock,
        BpExpProgressBar Experience,
        BpSkipLevelButton Skip,
        TabSwitch Tabs,
        Button Info);
}
