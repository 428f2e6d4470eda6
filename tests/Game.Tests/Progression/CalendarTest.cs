using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class CalendarTest
{
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    [TearDown]
    public void End()
    {
        game.Dispose();
        EnvironmentManager.DateOverride = null;
    }

    [Test]
    public void OnePresentCanBeTakenPerDayAndTheLastEndsTheCalendar()
    {
        game = new();
        StartedGame.SetClockToNoon();
        Profile.PlayerLevel = 12;
        var days = SettingsProvider.GetScheduleEventResourceSettings("Meta/Events/ExperiencedScheduleEventResourceSettings")!.Items;
        int coins = ProfileManager.GetResource(ResourceType.Coins);

        for (int day = 1; day <= days.Count; day++)
        {
            ShowCalendar();
            ClickButton($"Day {day}");
            Assert.That(Profile.ScheduleEventsData.Schedule, Has.Count.EqualTo(day));
            ClickButton($"Day {day}");
            ShowCalendar();
            if (day < days.Count) ClickButton($"Day {day + 1}");
            Assert.That(Profile.ScheduleEventsData.Schedule, Has.Count.EqualTo(day), "the next present isn't available until tomorrow");

            // Let a day pass by moving all presents taken so far into the past.
            for (int i = 0; i < day; i++) Profile.ScheduleEventsData.Schedule[i] = Profile.ScheduleEventsData.Schedule[i].AddDays(-1);
        }

        var coinPresents = days.Where(static day => day is { ItemType: ScheduleEventItemType.Resource, ResourceType: ResourceType.Coins });
        Assert.That(ProfileManager.GetResource(ResourceType.Coins) - coins, Is.EqualTo(coinPresents.Sum(static day => day.Amount)));
        Assert.That(Profile.CustomizationProfile.IsOwned(CustomizeItemType.Bow, (int)days[^1].BowType));
        Assert.That((ScheduleEventOverlayPopup.IsEventActive, game.Stage.Stage.FindAll<DailyRewardBtnHide>().Any()), Is.EqualTo((false, false)));
    }

    [Test]
    public void ABowThatThePlayerAlreadyHasIsReplacedByDust()
    {
        game = new();
        StartedGame.SetClockToNoon();
        Profile.CustomizationProfile.AddNewBow(BowType.BowFeather);
        Profile.ScheduleEventsData = new() { Schedule = [.. Enumerable.Repeat(TimeManager.UtcNow.AddDays(-1), 6)] };
        int dust = ProfileManager.GetResource(ResourceType.Dust);
        ShowCalendar();
        ClickButton("Day 7");
        Assert.That(ProfileManager.GetResource(ResourceType.Dust), Is.GreaterThan(dust));
    }

    [Test]
    public void ClosingAPresentReturnsToTheCalendar()
    {
        game = new();
        int clicks = 0;
        void Count() => clicks++;
        QuestsRewardPopup.CloseClicked += Count;
        ShowCalendar();
        ClickButton("Day 1");
        Assert.That((UiController.IsPageOpen(QuestsRewardPopup.PageName), OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((true, true)));

        for (int i = 0; i < 2; i++)
        {
            game.Stage.Press(KeyCode.Enter);
        }
        game.Stage.Run(1);
        QuestsRewardPopup.CloseClicked -= Count;
        Assert.That(
            (clicks, UiController.IsPageOpen(QuestsRewardPopup.PageName), OverlayPopupController.I.HasNoActivePopup()),
            Is.EqualTo((1, false, false)));
        Assert.That(EventSystem.Current.FirstSelected?.GetInParents<ScheduleEventOverlayPopup>(), Is.Not.Null, "the keyboard controls the calendar again");
    }

    [Test]
    public void TheNextPresentCanBeTakenIfMidnightPassesWhileTheCalendarIsOpen()
    {
        game = new();
        StartedGame.SetClockToNoon();
        ShowCalendar();
        ClickButton("Day 1");
        ShowCalendar();
        TimeManager.I.DebugOffset += TimeSpan.FromHours(12);
        game.Stage.Run(0.1);
        ClickButton("Day 2");
        Assert.That(Profile.ScheduleEventsData.Schedule, Has.Count.EqualTo(2));
    }

    [TestCase(-0.6, true, TestName = "A present is available after midnight, even if less than 24 hours have passed")]
    [TestCase(-0.01, false, TestName = "Only one present can be taken per day")]
    [TestCase(40, false, TestName = "After a clock that was ahead is corrected, the next present is available tomorrow")]
    public void PresentsBecomeAvailableAtMidnight(double daysFromNow, bool canTake)
    {
        game = new();
        var noon = new DateTime(2026, 5, 5, 12, 0, 0, DateTimeKind.Local);
        var events = new ScheduleEvents { Schedule = [noon.AddDays(daysFromNow)] };
        events.ClampToNow(noon);
        Assert.That((events.CanTake(noon), events.CanTake(noon.AddHours(12))), Is.EqualTo((canTake, true)));
    }

    [TestCase("2026-10-19 23:59", "Camp")]
    [TestCase("2026-10-20 00:00", "Lanterns")]
    [TestCase("2031-11-03 23:59", "Lanterns")]
    [TestCase("2031-11-04 00:00", "Camp")]
    [TestCase("2028-12-31 23:59", "Snow")]
    [TestCase("2029-01-10 12:00", "Snow")]
    [TestCase("2029-01-11 00:00", "Camp")]
    public void TheDecorationDependsOnTheDate(string day, string look)
    {
        EnvironmentManager.DateOverride = DateTime.Parse(day, System.Globalization.CultureInfo.InvariantCulture);
        game = new();
        Assert.That(EnvironmentManager.Current.Id, Is.EqualTo(look));
    }

    [Test]
    public void AnEventGivesItsPresentOnce()
    {
        EnvironmentManager.DateOverride = new(2026, 12, 24);
        game = new();
        game.Stage.Run(5);
        Assert.That(UiController.IsPageOpen(FreeRewardCustomPopup.PageName), Is.False, "a new player receives the starting resources first");

        Profile.IsStartResourcesReceived = true;
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(FreeRewardCustomPopup.PageName), 5));
        game.Stage.Run(0.5);
        game.Stage.Press(KeyCode.Enter, 0.5);
        Assert.That(
            (Profile.CustomizationProfile.IsOwned(CustomizeItemType.Hat, (int)HatType.HatSnowHouse), EnvironmentManager.Instance.HasFreeReward()),
            Is.EqualTo((true, false)));
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(FreeRewardCustomPopup.PageName), 5), Is.False);
    }

    private void ShowCalendar()
    {
        while (!OverlayPopupController.I.HasNoActivePopup()) StandardOverlayPopup.HideStandardPopup();
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ScheduleEvent);
        game.Stage.Run(0.5);
    }

    /// <summary>Clicks the button with the given object name, if there is one.</summary>
    private void ClickButton(string name)
    {
        if (game.Stage.Stage.FindAll<Button>().FirstOrDefault(button => button.Object.Name == name) is not { } day)
            return;
        game.Stage.Click(day.Rect, 0.5);
    }
}
