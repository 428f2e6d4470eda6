using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class SeasonTest
{
    private StartedGame game = null!;
    private TrustedClock clock = null!;

    private static BattlePassProfile Pass => BattlePassProfile.Profile;

    private static BpSeasonSettings Settings => BattlePassManager.CurrentSeasonSettings!;

    [SetUp]
    public void Start()
    {
        game = new();
        clock = new(game, new DateTime(2027, 1, 10, 12, 0, 0));
        Pass.PreviousSeasons.Clear();
    }

    [TearDown]
    public void End()
    {
        clock.Dispose();
        game.Dispose();
    }

    [TestCase("2026-12-15", "2027-01-10", "2031-01-09 23:59", "2030-12-15")]
    [TestCase("2026-12-15", "2027-01-10", "2031-01-10 00:00", null)]
    [TestCase("2026-12-15", "2027-01-10", "2020-12-15 00:00", "2020-12-15")]
    [TestCase("2026-12-15", "2027-01-10", "2026-12-14 23:59", null)]
    [TestCase("2026-02-01", "2026-03-01", "2028-02-29 12:00", "2028-02-01")]
    [TestCase("2026-01-01", "2027-01-01", "2035-12-31 23:59", "2035-01-01")]
    public void DateRangesRepeatEveryYear(string start, string end, string time, string? expectedStart)
    {
        var dates = new YearlyDates(DateTime.Parse(start), DateTime.Parse(end));
        var now = DateTime.Parse(time);
        Assert.That(dates.Contains(now), Is.EqualTo(expectedStart is not null));
        if (expectedStart is not null)
            Assert.That(dates.GetOccurrence(now).Start, Is.EqualTo(DateTime.Parse(expectedStart)));
    }

    [Test]
    public void EveryMonthHasASeasonAndEveryDayHasQuests()
    {
        int seasonNumber = BattlePassManager.GetCurrentSeasonNumber;
        int slotCount = SettingsProvider.GetQuestSettings().GetSectionQuestSettingsByType(QuestSectionType.Daily).ListQuestSlots.Count;

        for (var day = TimeManager.Now.Date.AddDays(1); day < new DateTime(2029, 1, 10); day = day.AddDays(1))
        {
            clock.SetTime(day.AddHours(12));
            if (day.Day == 1) seasonNumber++;
            Assert.That((Settings.StartDate, BattlePassManager.GetCurrentSeasonNumber), Is.EqualTo((day.AddDays(1 - day.Day), seasonNumber)));

            QuestSlotData[] quests = [.. QuestManager.GetSlots(QuestSectionType.Daily).Where(static slot => !slot.isEmptySlot)];
            Assert.That(quests, Has.Length.EqualTo(slotCount), $"{day}");
            foreach (var type in quests.Select(static slot => slot.questStorageData!.Type).ToArray()) QuestManager.ReportQuestProgress(type, 100000);
            Assert.That(QuestManager.GetSlots(QuestSectionType.Daily).TrueForAll(static slot => slot.isEmptySlot), "all quests are completed");
        }
        Assert.That(Pass.GetPastSeasons().Count(), Is.EqualTo(24), "seasons with unclaimed rewards are kept");
    }

    [TestCase(false, 31)]
    [TestCase(true, 31)]
    [TestCase(true, -31)]
    [TestCase(true, 31, 62, 93)]
    public void ATemporarilyWrongClockCausesNoLosses(bool isAllTaken, params int[] days)
    {
        Pass.PurchaseBattlePass(Pass.CurrentSeason!, isPremium: true);
        Pass.AddExp(1000);
        if (isAllTaken) TakeAll(Pass.CurrentSeason!);
        var (now, season) = (TimeManager.Now, Pass.CurrentSeason!);
        var before = (season.Level, season.Experience, season.IsPremiumPurchased, season.ReceivedBasicRewards.Count, season.ReceivedPremiumRewards.Count);

        foreach (int day in days)
        {
            clock.SetTime(now.AddDays(day));
            Assert.That(Pass.GetCurrentSeasonLevel(), Is.EqualTo(1), "the wrong date belongs to a different season");
            TakeAll(Pass.CurrentSeason!);
        }
        clock.SetTime(now);

        season = Pass.CurrentSeason!;
        Assert.That(
            (season.Level, season.Experience, season.IsPremiumPurchased, season.ReceivedBasicRewards.Count, season.ReceivedPremiumRewards.Count),
            Is.EqualTo(before));

        Pass.AddToken(-1);
        Assert.That(Pass.TokensAmount, Is.EqualTo(Settings.LimitTokenBp - 1));
        clock.SetTime(TimeManager.Now.AddHours(1.1));
        Assert.That(Pass.TokensAmount, Is.EqualTo(Settings.LimitTokenBp), "tokens are refilled again");
    }

    [Test]
    public void ANewProfileStartsTheSeasonFromTheBeginning()
    {
        Pass.AddExp(500);
        ProfileManager.ResetProfile();
        ProfileManager.CompleteTutorial();
        game.Stage.Run(1.2);
        Assert.That((Pass.GetCurrentSeasonLevel(), Pass.CurrentSeason!.Experience, Pass.TokensAmount), Is.EqualTo((1, 0, Settings.LimitTokenBp)));
    }

    [TestCase(9, 1, 10, TestName = "Tokens are refilled up to the limit")]
    [TestCase(2.5, 1, 3, TestName = "One token is refilled for each full hour")]
    [TestCase(0.9, 1, 1, TestName = "No token is refilled before a full hour has passed")]
    public void TokensAreRefilledOverTime(double hours, int before, int after)
    {
        (Pass.TokensAmount, Pass.TokenResetTime) = (before, TimeManager.UtcNow);
        clock.SetTime(TimeManager.Now.AddHours(hours));
        Assert.That(Pass.TokensAmount, Is.EqualTo(after));
        if (after < Settings.LimitTokenBp)
        {
            Assert.That(
                (TimeManager.UtcNow - Pass.TokenResetTime).TotalHours, Is.EqualTo(hours % 1).Within(0.01),
                "the remaining time counts towards the next token");
        }
    }

    [Test]
    public void TheTokenCounterIsRefilledWhenANewSeasonStarts()
    {
        Pass.AddToken(-3);
        UiController.ChangeScreen(TournamentScreenUI.PageName);
        clock.SetTime(Settings.EndDate.AddHours(1));
        var texts = game.Stage.Stage.Find<BpTokensPanel>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text);
        Assert.That(texts, Does.Contain($"{Settings.LimitTokenBp} / {Settings.LimitTokenBp}"));
    }

    [Test]
    public void ABattleCostsATokenAndCanRaiseSeveralLevels()
    {
        var (levels, tokens) = (0, Pass.TokensAmount);
        void Count() => levels++;
        BattlePassProfile.ProgressDataUpdated += Count;
        int experienceToLevel3 = Settings.GetLevelExp(1) + Settings.GetLevelExp(2);
        bool isCounted = Pass.SpendTokenAndAddExp(experienceToLevel3 + 7);
        BattlePassProfile.ProgressDataUpdated -= Count;
        Assert.That((isCounted, levels, Pass.TokensAmount, Pass.CurrentSeason!.Level, Pass.CurrentSeason.Experience), Is.EqualTo((true, 2, tokens - 1, 3, 7)));

        Pass.TokensAmount = 0;
        Assert.That(Pass.SpendTokenAndAddExp(50), Is.False);
        Assert.That(Pass.CurrentSeason.Experience, Is.EqualTo(7));
    }

    [Test]
    public void TheHomePageAnimatesTheExperienceFromABattle()
    {
        Pass.CurrentSeason!.Experience = Settings.GetLevelExp(1) - 1;
        ReturnFromVictory();
        game.Stage.Run(1);
        string[] textsBefore = ReadPanelTexts();
        game.Stage.Run(12);
        Assert.That(
            (textsBefore.Contains("1"), ReadPanelTexts().Contains("2"), Pass.GetCurrentSeasonLevel()), Is.EqualTo((true, true, 2)),
            "the panel shows the old level first, then the new one");

        game.Stage.Stage.Find<BpMainPanel>()!.Object.Get<Button>()!.Click();
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageShown(BattlePassScreen.PageName), 5));
    }

    [TestCase(1, TestName = "The home page shows the new season if it starts before the experience from a battle is animated")]
    [TestCase(4.6, TestName = "The home page shows the new season if it starts while the experience from a battle is animated")]
    public void TheHomePageShowsTheNewSeason(double seconds)
    {
        Pass.CurrentSeason!.Level = 6;
        ReturnFromVictory();
        game.Stage.Run(seconds);
        clock.SetTime(Settings.EndDate);
        game.Stage.Run(8);
        Assert.That(ReadPanelTexts(), Does.Contain("1").And.Not.Contain("6"));
    }

    [Test]
    public void BuyingAPassUnlocksItsRewards()
    {
        var season = Pass.CurrentSeason!;
        Assert.That((season.GetBasicRewardState(1), season.GetPremiumRewardState(1), season.GetPremiumRewardState(-1)),
            Is.EqualTo((BpRewardState.Achieved, BpRewardState.NotPurchased, BpRewardState.NotPurchased)));
        Pass.PurchaseBattlePass(season, isPremium: false);
        Assert.That((season.GetPremiumRewardState(1), season.GetPremiumRewardState(2), season.GetPremiumRewardState(-1)),
            Is.EqualTo((BpRewardState.Achieved, BpRewardState.NotAchieved, BpRewardState.NotPurchased)));
        Pass.PurchaseBattlePass(season, isPremium: true);
        Assert.That((season.GetPremiumRewardState(-1), season.Level), Is.EqualTo((BpRewardState.Achieved, 1 + Settings.SkipLevelsPremium)));
        TakeAll(season);
        Assert.That(season.IsAllRewardsCollected());
    }

    /// <summary>Wins a battle and opens the home page, which then animates the rewards.</summary>
    private static void ReturnFromVictory()
    {
        BpProgressVersusScreen.Snapshot.CreateSnapshot();
        VersusScreen.SetEntry(1, VersusScreen.State.Win);
        BotMatch.Prepare(botLevel: 1);
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: true);
        BottomMainUI.PendingBattleResult = 1;
        UiController.ChangeScreen(BottomMainUI.PageName);
    }

    private string[] ReadPanelTexts() => [.. game.Stage.Stage.Find<BpMainPanel>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text)];

    private static void TakeAll(BpSeasonProfile season)
    {
        for (int level = -season.Settings!.BonusPremiumRewards.Count; level <= season.Settings.RewardMapSize; level++)
        {
            if (season.GetBasicRewardState(level) == BpRewardState.Achieved) season.SetBasicRewardReceived(level);
            if (season.GetPremiumRewardState(level) == BpRewardState.Achieved) season.SetPremiumRewardReceived(level);
        }
    }
}
