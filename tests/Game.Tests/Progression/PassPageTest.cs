using System.Globalization;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class PassPageTest
{
    private StartedGame game = null!;

    private static BattlePassProfile Pass => BattlePassProfile.Profile;

    private static BpSeasonProfile Season => Pass.CurrentSeason!;

    private static BpSeasonSettings Settings => BattlePassManager.CurrentSeasonSettings!;

    private IEnumerable<BpRewardItemPanel> Cards => game.Stage.Stage.FindAll<BpRewardItemPanel>();

    private BpRewardMap Map => game.Stage.Stage.Find<BpRewardMap>()!;

    /// <summary>Text of each label in the page header, starting with the season name.</summary>
    private string[] HeaderTexts => [.. game.Stage.Stage.Find<BpHeaderPanel>()!.Object.GetAllInChildren<Label>().Select(static label => label.Text)];

    [SetUp]
    public void Start()
    {
        game = new();
        game.Stage.Run(1.2);
        Pass.PreviousSeasons.Clear();
    }

    [TearDown]
    public void End() => game.Dispose();

    [TestCase("12.11:59:30", "12 days left")]
    [TestCase("2.00:00:30", "2 days left")]
    [TestCase("1.23:59:30", "1d 23h 59m left")]
    [TestCase("0.23:09:30", "23:09:29 left")]
    public void TheRemainingTimeIsMoreExactNearTheEndOfTheSeason(string remaining, string text)
    {
        Open();
        TimeManager.I.DebugOffset += Settings.EndDate - TimeManager.Now - TimeSpan.Parse(remaining, CultureInfo.InvariantCulture);
        game.Stage.Run(1.5);
        Assert.That(HeaderTexts, Does.Contain(text));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void TheRulesDoNotOpenAfterThePlayerHasLeftThePage(bool leaves)
    {
        Open();
        BpInfoPopup.OpenDelay(0.5f);
        if (leaves) UITransitionEffect.I.PlayTransition(UiController.BackScreen);
        game.Stage.Run(2);
        Assert.That(UiController.IsPageOpen(BpInfoPopup.PageName), Is.EqualTo(!leaves));
    }

    /// <summary>
    /// Every save contains either the unclaimed reward or its contents. Nothing is lost or given twice, even if the game is closed.
    /// </summary>
    [TestCase(1, false)]
    [TestCase(1, true)]
    [TestCase(-1, true)]
    [TestCase(31, false, TestName = "The final reward can be claimed once for each additional level")]
    public void ARewardIsGivenAndMarkedAsClaimedInOneSave(int level, bool isPremium)
    {
        Season.SetBattlePassPurchased(isPremium: true);
        Season.Level = Settings.FinalLevelNum + 1;
        Open();
        var card = Cards.Single(card => card.Level == level && card is BpPremiumRewardItemPanel == isPremium);
        var resource = (ResourceRewardData)card.Reward;

        int before = ProfileManager.GetResource(resource.Item), saveCount = 0, received = CountReceived();
        ProfileManager.SaveRequested += CheckSave;
        card.Button.Click();
        ProfileManager.SaveRequested -= CheckSave;

        Assert.That(saveCount, Is.GreaterThan(0));
        Assert.That((ProfileManager.GetResource(resource.Item), CountReceived()), Is.EqualTo((before + resource.Count, received + 1)));

        game.Stage.Run(1.5);
        game.Stage.Stage.Find<ClickAnywhereButton>()!.Click();
        game.Stage.Run(1.5);
        bool canBeClaimedAgain = level == Settings.FinalLevelNum;
        Assert.That(card.State, Is.EqualTo(canBeClaimedAgain ? BpRewardState.Achieved : BpRewardState.Received));
        card.Button.Click();
        Assert.That(ProfileManager.GetResource(resource.Item), Is.EqualTo(before + resource.Count * (canBeClaimedAgain ? 2 : 1)));

        void CheckSave(bool _)
        {
            saveCount++;
            Assert.That(ProfileManager.GetResource(resource.Item) > before, Is.EqualTo(CountReceived() > received));
        }
    }

    [TestCase(-1, ExpectedResult = BpRewardState.NotAchieved)]
    [TestCase(0, ExpectedResult = BpRewardState.Achieved)]
    public object TheFinalRewardIsAvailableAtItsLevel(int levelOffset)
    {
        Season.Level = Settings.FinalLevelNum + levelOffset;
        Open();
        return Cards.OfType<BpFinalRewardItemPanel>().Single().State;
    }

    [Test]
    public void AGiftIsOpenedAfterItsRewardIsShown()
    {
        Season.Level = 10;
        Open();
        int owned = CountOwned();
        Cards.First(static card => card is { Level: <= 10, Reward: GiftRewardData }).Button.Click();
        Assert.That(CountReceived(), Is.EqualTo(1));
        Assert.That(CountOwned(), Is.GreaterThan(owned), "the player already has the contents of the gift");

        game.Stage.Run(1.5);
        game.Stage.Stage.Find<ClickAnywhereButton>()!.Click();
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(GiftOpeningPopup.PageName), timeout: 3));

        static int CountOwned() => ProfileManager.Profile.ResourcesValue.Values.Sum();
    }

    [TestCase(5, false, new[] { 1, 3, 4, 5 }, 2)]
    [TestCase(5, true, new[] { 1, 3, 4, 5 }, 1, TestName = "The pass unlocks a second reward on the first level")]
    [TestCase(5, false, new[] { 1, 2, 3, 4, 5 }, 5, TestName = "All rewards have been claimed")]
    public void TheRewardMapStartsAtTheFirstUnclaimedReward(int level, bool hasPass, int[] claimedLevels, int expectedLevel)
    {
        (Season.Level, Season.IsBattlePassPurchased, Season.ReceivedBasicRewards) = (level, hasPass, [.. claimedLevels]);
        Open();
        Assert.That(Map.GetFocusLevel(), Is.EqualTo(expectedLevel));
    }

    [Test]
    public void TheRewardMapStaysWhereThePlayerHasScrolledItIfTheWindowIsResized()
    {
        Open();
        Map.ScrollToLevel(20, animate: false);
        var content = Map.Object.GetInChildren<ScrollView>()!.Content;
        float position = content.AnchoredPosition.X;
        game.Stage.Stage.Screen.Resize(1600, 1200);
        game.Stage.Run(1);
        Assert.That(content.AnchoredPosition.X, Is.EqualTo(position).Within(1));
    }

    /// <summary>The map scrolls to the new level by itself. Players may grab it before it has arrived.</summary>
    [Test]
    public void TheRewardMapFollowsThePointerAfterALevelWasSkipped()
    {
        Season.Level = 10;
        Open();
        Pass.SkipLevel();
        game.Stage.Frames(6);
        game.Stage.DragAndHold(new(900, 120), new(1300, 120));

        var content = Map.Object.GetInChildren<ScrollView>()!.Content;
        float position = content.AnchoredPosition.X;
        game.Stage.Frame(events: new InputEvent.PointerMoved(new(1310, 120)));
        Assert.That(content.AnchoredPosition.X, Is.EqualTo(position + 10).Within(1));
    }

    [TestCase(0, false)]
    [TestCase(1, true)]
    [TestCase(3, true)]
    public void TheSeasonButtonCyclesFromTheNewestToTheOldest(int pastSeasonCount, bool canChange)
    {
        for (int i = pastSeasonCount; i > 0; i--) Pass.PreviousSeasons.Add(new() { StartTimeID = Season.StartTimeID.AddMonths(-i) });
        Open();
        string[] expected =
        [
            .. Enumerable.Range(0, pastSeasonCount + 1).Select(i => Texts.Localization.Get($"lbl_season_{Season.StartTimeID.AddMonths(-i).Month}")),
            HeaderTexts[0],
        ];
        Assert.That(Map.ChangeSeason.Object.ActiveSelf, Is.EqualTo(canChange));

        foreach (string name in expected)
        {
            Assert.That(HeaderTexts[0], Is.EqualTo(name));
            string caption = Map.ChangeSeason.Object.GetInChildren<Label>(includeInactive: true)!.Text;
            bool isOldest = pastSeasonCount > 0 && name == expected[^2] && name != expected[0];
            Assert.That(caption, Is.EqualTo(Texts.Localization.Get(isOldest ? "lbl_season_current" : "lbl_season_previous")));
            if (!canChange) break;
            Map.ChangeSeason.Click();
            game.Stage.Run(0.1);
        }
    }

    [TestCase(0.5, TestName = "Input is unblocked if the season ends during the purchase animation")]
    [TestCase(2.5, TestName = "Input is unblocked if the season ends while the pass's rewards are shown")]
    public void InputIsUnblockedIfTheSeasonEndsDuringAnAnimation(double seconds)
    {
        Open();
        Pass.PurchaseBattlePass(Season, isPremium: true);
        game.Stage.Run(seconds);
        Assert.That((UIHardBackManager.I.IsBlocked, EventSystem.Current.PointerEnabled), Is.EqualTo((true, false)));
        Pass.SetNewSeason(Settings.GetOccurrence(Settings.StartDate.AddDays(-300)));
        game.Stage.Run(2);                                  // the game notices that this season is over and replaces it
        Assert.That((UIHardBackManager.I.IsBlocked, EventSystem.Current.PointerEnabled), Is.EqualTo((false, true)));
    }

    [Test]
    public void ANewLevelIsShownAfterThePopupIsClosed()
    {
        Open();
        BpInfoPopup.Show();
        game.Stage.Run(1);
        Pass.AddExp(Settings.GetLevelExp(1) + Settings.GetLevelExp(2) + 7);
        game.Stage.Run(3);
        Assert.That(HeaderTexts, Does.Contain($"0 / {Settings.GetLevelExp(1)}"));
        UiController.Close(BpInfoPopup.PageName);
        game.Stage.Run(5);
        Assert.That(HeaderTexts, Does.Contain("3").And.Contain($"7 / {Settings.GetLevelExp(3)}"));
    }

    private static int CountReceived() => Season.ReceivedBasicRewards.Count + Season.ReceivedPremiumRewards.Count + Season.FinalRewardsReceived;

    private void Open()
    {
        UiController.ChangeScreen(BattlePassScreen.PageName);
        game.Stage.Run(0.5);
    }
}
