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
/// The upper edge of the season's page: its name, and while it runs the time left, the player's level in it, a way to skip the rest of that, and the tabs of the page.
/// </summary>
public sealed class BpHeaderPanel : UIScript
{
    public const float Height = 164;

    /// <summary>Where the name's part of the header ends and that of the level begins.</summary>
    private const float Third = 1 / 3f;

    private const float NameLeft = 136, NameTop = 34, NameAlone = 54, NameHeight = 56, NameGap = 20, MiddleRight = 692, StarSize = 104, BarLeft = 126, SkipWidth = 176, SkipGap = 16;
    private const float TabsWidth = 528, TabsRight = 136, FlightSeconds = 1;
    private const int Icons = 12;

    private static readonly TimeSpan warning = TimeSpan.FromHours(24);
    private static readonly SKColor soonOver = Style.Rgb(0xFF8A7A);

    private readonly PaperWorld world;
    private readonly Parts parts;
    private BpSeasonNavigation? navigation;
    private Routine? refresh;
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
        foreach (var world in SeasonPaper.Worlds) Templates.Register(SeasonPaper.PathOf(world), parent => Build(new(world), (RectTransform)parent!));
    }

    /// <param name="navigation">Null for a season that is over.</param>
    internal void Init(string nameKey, bool isPreviousSeason, BpSeasonNavigation? navigation)
    {
        (this.isPreviousSeason, this.navigation) = (isPreviousSeason, navigation);
        foreach (var part in new[] { parts.Middle, parts.Tabs.Object, parts.End }) part.SetActive(!isPreviousSeason);
        float top = isPreviousSeason ? NameAlone : NameTop;
        (parts.Name.Rect.OffsetMin, parts.Name.Rect.OffsetMax) = (new(NameLeft, -top - NameHeight), new(-NameGap, -top));
        LocalizationItem.Set(parts.Name, nameKey);
        parts.Tabs.SetTabText(0, Localization.Get("lbl_rewards"));
        parts.Tabs.SetTabText(1, Localization.Get("lbl_quests"));
        if (Object.IsActive) Begin();
    }

    /// <summary>The experience is in the profile already; it flies in from a place in the world.</summary>
    public void FlyExp(Vector3 from, int amount)
    {
        refresh?.Stop();
        parts.Experience.PlayToCurrent(FlightSeconds);
        parts.Skip.Refresh();
        UIPooldObjects.I.FlyResources(Sprites.Get("Flying/Experience"), Icons, amount, from, parts.Experience.FlightEnd, FlightSeconds);
    }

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
        Begin();
    }

    protected override void OnDisabled()
    {
        BattlePassProfile.ProgressDataUpdated -= OnProgressDataUpdated;
        refresh = null;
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
        band.IsTarget = true;
        (band.Rect.Pivot, band.Rect.AnchorMin, band.Rect.AnchorMax) = (new(0, 1), new(0, 1), new(1, 1));
        (band.Rect.AnchoredPosition, band.Rect.SizeDelta) = (default, new(0, Height));
        var back = make.Button(band.Rect, icon: Icon.Back);
        back.Rect.Place(Style.Side, 46, Style.Touch, Style.Touch);
        var name = make.Text(band.Rect, "lbl_pass", 40, world.Tone(0));
        (name.Rect.AnchorMin, name.Rect.AnchorMax) = (new(0, 1), new(Third, 1));
        var time = make.Paper.Tagged(band.Rect, Icon.Clock, "", color: world.Tone(2));
        var end = time.Rect.Parent!.Object;
        end.Rect.Pivot = new(0, 0.5f);
        end.Rect.Anchor(0, 1).AnchoredPosition = new(NameLeft + 2, -112);

        var middle = new SceneObject("Level", band.Rect).Rect.Stretch(right: MiddleRight);
        middle.AnchorMin = new(Third, 0);
        var star = new SceneObject("Star", middle).Rect.Place(8, 30, StarSize, StarSize);
        star.Pivot = new(0.5f);
        star.AnchoredPosition += new Vector2(StarSize, -StarSize) / 2;
        var level = new SceneObject("Number", star).Rect.Stretch();
        make.Paper.Icon(level, Icon.Star).Rect.Stretch();
        var number = make.Paper.Text(level, "", align: SKTextAlign.Center);
        number.Wraps = false;
        number.Rect.Stretch(left: 24, right: 24, top: 10);
        var final = new SceneObject("Final", star).Add(new Image { IsTarget = false });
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
        Right(skip.Object.Rect, 0, 46, SkipWidth, Style.Touch);

        var tabs = TabSwitch.Build(make, band.Rect);
        Right(tabs.Object.Rect, TabsRight, 46, TabsWidth, Style.Touch);
        var info = make.Button(band.Rect, icon: Icon.Info);
        Right(info.Rect, Style.Side, 46, Style.Touch, Style.Touch);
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

    private void Begin()
    {
        if (isPreviousSeason) return;
        StopAllRoutines();
        parts.Experience.Init(showFinalRewardIcon: true);
        parts.Skip.Refresh();
        StartRoutine(ShowTime());
    }

    private IEnumerator ShowTime()
    {
        while (BattlePassManager.CurrentSeasonSettings is { } season)
        {
            var left = season.EndDate.ToUniversalTime() - TimeManager.UtcNow;
            string text = left.Days == 1 ? TimeManager.I.FormatDaysToMinutes(left) : UITimerCounter.Describe(left);
            parts.Time.Text = Localization.Get("lbl_timeleft").Replace("{0}", text);
            parts.Time.Color = left < warning ? soonOver : world.Tone(2);
            yield return Wait.Seconds(1);
        }
    }

    private void OnClick_ChangeTab(int indexTab) => navigation?.ShowTab(Tabs.SelectTab(indexTab));

    /// <summary>While something lies over the page, the bar waits.</summary>
    private void OnProgressDataUpdated()
    {
        refresh?.Stop();
        if (!isPreviousSeason) refresh = StartRoutine(Follow());

        IEnumerator Follow()
        {
            yield return null;
            while (UIBlurBack.Exists && UIBlurBack.I.IsShown) yield return null;
            parts.Experience.PlayToCurrent(0);
            parts.Skip.Refresh();
        }
    }

    private sealed record Parts(
        Button Back, Label Name, Label Time, SceneObject End, SceneObject Middle, BpExpProgressBar Experience, BpSkipLevelButton Skip, TabSwitch Tabs, Button Info);
}
