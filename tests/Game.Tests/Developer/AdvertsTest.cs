using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Tests.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests.Developer;

/// <summary>Tests simulated adverts, both those that players watch for a reward and those between pages.</summary>
public sealed class AdvertsTest
{
    /// <summary>Noon on a day in the middle of a battle pass season.</summary>
    private static readonly DateTime noon = new(2027, 1, 19, 12, 0, 0);

    /// <summary>Names of the pages that offer adverts, except for the home page.</summary>
    private static readonly string[] otherPages = [BattlePassScreen.PageName, ShopScreen.PageName, VersusScreen.PageName];

    private Machine machine = null!;
    private DeveloperGame game = null!;
    private Random random = null!;

    /// <summary>Number of coins that the shop gives for watching an advert.</summary>
    private int freeCoins;

    private enum Ending { Watched, Skipped, NotShown, NotLoaded }

    private static ProfileData Profile => ProfileManager.Profile;

    private static MobileAdsManager Manager => MobileAdsManager.Instance;

    /// <summary>Sum of the player's resources of all types.</summary>
    private static int TotalResources => Profile.ResourcesValue.Values.Sum();

    private static int Coins => ProfileManager.GetResource(ResourceType.Coins);

    private AdSpot[] AdSpots =>
    [
        new("shorter wait for a gift", AdPlacement.Timer_decrease, OpenGift, static () => -Profile.CurGiftRewardedVideoCount) { IsDaily = true },
        new("another quest", AdPlacement.Quest_update, OpenQuest, static () => -Profile.QuestsProfile.CurQuestVideoReplacesAmount) { IsDaily = true },
        new("tokens", AdPlacement.Quest_update, OpenTokens, static () => BattlePassProfile.Profile.NumberTokenPurchases) { IsDaily = true },
        new("sponsor", AdPlacement.Sponsor_quest, OpenSponsors, CountEmptySponsorSlots) { IsDaily = true },
        new("shop", AdPlacement.Shop_ad_reward, OpenShop, () => Coins / freeCoins) { PaysAtOnce = true },
        .. from i in Enumerable.Range(0, FreePresents.AdvertPresents)
           let placement = AdPlacement.Free_ad_reward_1 + i
           select new AdSpot($"free present {i + 1}", placement, () => OpenFree(i), static () => Profile.CurrentProgressRewardADS) { PaysAtOnce = true },
        new("extra reward", AdPlacement.Resource_ad_reward, OpenExtraReward, static () => ProfileManager.GetResource(ResourceType.Gems) / 5)
        {
            PaysAtOnce = true,
        },
        new("extra card", AdPlacement.Resource_ad_reward, OpenExtraCard, static () => -Profile.CurGiftRewardedVideoCountCardADS)
        {
            PaysAtOnce = true,
            IsDaily = true,
        },
        new("victory", AdPlacement.Win_battle_bonus, () => EndBattle(isWon: true), static () => CountBattleRewards(isWon: true)) { PaysAtOnce = true },
        new("defeat", AdPlacement.Lose_battle_bonus, () => EndBattle(isWon: false), static () => CountBattleRewards(isWon: false)) { PaysAtOnce = true },
        new("between pages", AdPlacement.Win_core_gameplay, LeaveBattle, static () => 0) { IsInterstitial = true },
    ];

    [SetUp]
    public void Start()
    {
        machine = new();
        File.WriteAllText(machine.PathOf("client.json"), """{ "Adverts": "Stub", "RemoteConfig": "remote.json" }""");
        File.WriteAllText(machine.PathOf("remote.json"), """{ "InterstitialMaxViews": 2 }""");
        game = new(machine.Folder);
    }

    [TearDown]
    public void End()
    {
        foreach (var type in Enum.GetValues<AdType>()) SetFailures(type, toLoad: false, toShow: false);
        game?.Dispose();
        machine.Dispose();
    }

    [TestCase(60, 1)]
    [TestCase(2000, 2, Explicit = true, Reason = "Takes minutes")]
    public void WatchedAdvertsPayOnceAndAllAdvertsClose(int adverts, int seed)
    {
        random = new(seed);
        var spots = AdSpots;
        Dictionary<(string, Ending), int> endingCounts = [];

        for (int i = 0; i < adverts; i++)
        {
            var spot = spots[i < spots.Length ? i : random.Next(spots.Length)];
            var ending = i < spots.Length ? Ending.Watched : (Ending)random.Next(4);
            string description = $"advert {i}: {spot.Name}, {ending}";
            try { TestAdvert(spot, ending, description); }
            catch (InvalidOperationException error) { Assert.Fail($"{description}: {error}"); }
            endingCounts[(spot.Name, ending)] = endingCounts.GetValueOrDefault((spot.Name, ending)) + 1;
        }

        foreach (var spotCounts in endingCounts.GroupBy(static pair => pair.Key.Item1))
        {
            var counts = spotCounts.OrderBy(static pair => pair.Key.Item2).Select(static pair => $"{pair.Value} {pair.Key.Item2}");
            TestContext.Out.WriteLine($"{spotCounts.Key}: {string.Join(", ", counts)}");
        }
    }

    [Test]
    public void AdvertsBetweenPagesAreLimited()
    {
        var settings = SettingsProvider.GetVersusScreenAdSettings();
        var adverts = Profile.VersusScreenExtraRewardsProfile;

        for (int i = 0; i < 2; i++)
        {
            Assert.That(adverts.IsInterstitialAvailable(), $"advert {i}");
            adverts.ProcessInterstitialShown();
            Assert.That(adverts.IsInterstitialAvailable(), Is.False, "too soon after the last advert");
            adverts.InterstitialLastShowTime -= TimeSpan.FromSeconds(settings.InterstitialCooldown + 1);
        }

        Assert.That(adverts.IsInterstitialAvailable(), Is.False, "the player has seen all adverts of this period");
        adverts.InterstitialLastPeriodResetTime -= TimeSpan.FromHours(settings.InterstitialRechargePeriod + 1);
        Assert.That(adverts.IsInterstitialAvailable(), "a new period has begun");

        adverts.InterstitialLastShowTime = TimeManager.UtcNow.AddDays(100);
        adverts.IsInterstitialAvailable();
        Assert.That(adverts.InterstitialLastShowTime, Is.LessThanOrEqualTo(TimeManager.UtcNow), "a time in the future is corrected");
    }

    private static int CountEmptySponsorSlots() => QuestManager.GetSlots(QuestSectionType.Sponsor).Count(static slot => slot.isEmptySlot);

    private static int CountBattleRewards(bool isWon) => Coins / SettingsProvider.GetArenaRewardSettings(3).GetExtraReward(isWon);

    private static void SetFailures(AdType type, bool toLoad, bool toShow)
    {
        if (type == AdType.Reward)
            (AdErrors.SimulateRewardedLoadError, AdErrors.SimulateRewardedShowError) = (toLoad, toShow);
        else (AdErrors.SimulateInterstitialLoadError, AdErrors.SimulateInterstitialShowError) = (toLoad, toShow);
    }

    /// <summary>Opens an advert, ends it in the given way and checks the reward.</summary>
    /// <param name="spot">Place in the game that offers or shows the advert.</param>
    /// <param name="ending">How the advert ends.</param>
    /// <param name="description">Description of the advert, for assertion messages.</param>
    private void TestAdvert(AdSpot spot, Ending ending, string description)
    {
        TimeManager.I.DebugOffset += noon - TimeManager.Now;
        var type = spot.IsInterstitial ? AdType.Interstitial : AdType.Reward;
        Prepare(type, ending);
        spot.Open();

        (int paidBefore, int resourcesBefore) = (spot.GetRewardCount(), TotalResources);
        var advert = game.Stage.Stage.FindAll<AdvertisementStub>(includeInactive: true).Single().Object;
        if (!spot.IsInterstitial) FindButton(spot).Click();
        Run(0.6);

        bool isShown = ending is Ending.Watched or Ending.Skipped;
        Assert.That(advert.IsActive, Is.EqualTo(isShown), description);
        if (isShown)
        {
            // While an advert is shown, the clock may be changed, and the page behind the advert may be replaced.
            bool isClockChanged = random.Next(3) == 0;
            if (isClockChanged)
                TimeManager.I.DebugOffset += TimeSpan.FromMinutes(spot.IsDaily ? random.Next(-2, 2) : random.Next(-600, 600));
            if (random.Next(3) == 0 && !spot.IsInterstitial) UiController.ChangeScreen(BottomMainUI.PageName);
            if (ending == Ending.Watched) Run(3.2);
            else Press(KeyCode.Escape);
            Press(KeyCode.Escape);
            Assert.That(advert.IsActive, Is.False, description);
        }

        Run(0.5);
        if (ending == Ending.NotShown && !spot.IsInterstitial)
            Assert.That(Manager.RewardedUnit.IsLoaded, $"{description}: the next advert is ready at once");
        bool pays = ending == Ending.Watched && !spot.IsInterstitial;
        Assert.That(spot.GetRewardCount() - paidBefore, Is.EqualTo(pays ? 1 : 0), description);
        if (!pays || spot.PaysAtOnce) Assert.That(TotalResources > resourcesBefore, Is.EqualTo(pays), description);
        GoHome(description);
    }

    /// <summary>Loads an advert, or makes sure that none can be loaded if the ending is <see cref="Ending.NotLoaded"/>.</summary>
    private void Prepare(AdType type, Ending ending)
    {
        var unit = type == AdType.Reward ? (MobileAdsUnit)Manager.RewardedUnit : Manager.InterstitialUnit;
        SetFailures(type, toLoad: false, toShow: false);
        if (ending == Ending.NotLoaded)
        {
            SetFailures(type, toLoad: true, toShow: false);
            if (unit.IsLoaded) UseUp(unit);
            return;
        }

        Load();
        Assert.That(game.Stage.RunUntil(() => unit.IsLoaded), "No advert is loaded.");
        SetFailures(type, toLoad: false, toShow: ending == Ending.NotShown);

        void Load()
        {
            if (type == AdType.Reward) Manager.RewardedUnit.RequestLoad();
            else Manager.InterstitialUnit.RequestLoad();
        }
    }

    private void UseUp(MobileAdsUnit unit)
    {
        unit.Show(AdPlacement.None);
        Run(0.6);
        for (int i = 0; i < 2; i++) Press(KeyCode.Escape);
        Run(0.5);
    }

    private Button FindButton(AdSpot spot)
    {
        var stage = game.Stage.Stage;
        switch (spot.Placement)
        {
            case AdPlacement.Shop_ad_reward:
                return stage.FindAll<ShopLotUI>().First(static lot => lot.Lot?.NeedsAdvert == true).Button;
            case AdPlacement.Win_battle_bonus or AdPlacement.Lose_battle_bonus:
                return stage.FindAll<VersusScreenExtraRewardBlock>().Single().Object.Get<Button>()!;
            default:
                var blocks = stage.FindAll<WatchRewardedVideoBlock>();
                return blocks.First(static block => block.Object.IsActive && block.Object.Get<Button>() is not null).Object.Get<Button>()!;
        }
    }

    /// <summary>Presses Escape until the home page is shown.</summary>
    private void GoHome(string description)
    {
        for (int i = 0; i < 40 && !IsHome(); i++) Press(KeyCode.Escape);
        Assert.That(IsHome(), description);

        static bool IsHome() => !otherPages.Any(UiController.IsPageShown) && !UiController.HasPopup && OverlayPopupController.I.HasNoActivePopup()
            && UITransitionEffect.I is { IsShown: false, IsPlaying: false };
    }

    private void OpenGift()
    {
        (Profile.CurGiftRewardedVideoCount, Profile.GiftRewardedVideoLastReset) = (3, TimeManager.UtcNow);
        for (int slot = 1; slot < 4; slot++) ProfileManager.ClearGiftSlot(slot);
        ProfileManager.SetGiftParams(0, new(nameof(GiftType.Gift4), 1, true, TimeManager.UtcNow));
        Run(0.1);
        GiftOpenPopup.Show(game.Stage.Stage.FindAll<UIGiftOpener>().First(static place => place.HasGift));
        Run(0.5);
    }

    private void OpenQuest()
    {
        Profile.QuestsProfile.CurQuestVideoReplacesAmount = 3;
        var slot = QuestManager.GetSlots(QuestSectionType.Daily)[0];
        slot.SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.Headshots));
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ReplaceTask, QuestSectionType.Daily, QuestType.Headshots);
        Run(0.5);
    }

    private void OpenTokens()
    {
        var season = BattlePassProfile.Profile;
        (season.NumberTokenPurchases, season.TokensAmount) = (0, 0);
        BpTokenPurchasePopup.Show();
        Run(0.5);
    }

    private void OpenSponsors()
    {
        foreach (var (i, slot) in QuestManager.GetSlots(QuestSectionType.Sponsor).Index())
        {
            slot.SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.WatchAds));
            slot.indexADSQuest = i;
        }
        UiController.ChangeScreen(BattlePassScreen.PageName);
        Run(0.8);
        var tab = game.Stage.Stage.FindAll<Button>()
            .First(static button => button.Object.IsActive && button.Object.Path.EndsWith("Tabs/Inside/1", StringComparison.Ordinal));
        tab.Click();
        Run(0.8);
    }

    private void OpenShop()
    {
        ShopState.Data.FreeSectionLastReset = TimeManager.UtcNow;
        ShopState.Data.SavedFreeShopLots = [new() { Type = "Coins", LotContent = "Coins", IsADSReward = true }];
        freeCoins = int.Parse(ShopState.FindStall(PriceCurrency.Free)!.GetLots()[0].Amount);
        ShopScreen.GoTo(PriceCurrency.Free);
        Run(1.5);
    }

    private void OpenFree(int taken)
    {
        (Profile.CurrentProgressRewardADS, Profile.RewardADSLatsReset) = (taken, TimeManager.UtcNow);
        UiController.Open(RewardADSPopup.PageName);
        Run(0.5);
    }

    private void OpenExtraReward()
    {
        var season = SettingsProvider.GetBpMainSettings().AllSeasons[0];
        ReceiveRewardExtraAdPopup.ShowReward(season.GetExtraReward(new ResourceRewardData(ResourceType.Gems, 25, RarityType.Normal))!);
        Run(0.8);
    }

    private void OpenExtraCard()
    {
        (Profile.CurGiftRewardedVideoCountCardADS, Profile.GiftRewardedVideoLastResetCardADS) = (3, TimeManager.UtcNow);
        GiftOpeningPopup.Open(SettingsProvider.GetGiftSettings(GiftType.Gift1), arena: 1);
        Run(3);
        for (int i = 0; i < 2; i++) Press(KeyCode.Escape);
    }

    private void EndBattle(bool isWon)
    {
        var adverts = Profile.VersusScreenExtraRewardsProfile;
        (adverts.availableViews, adverts.lastPeriodResetTime) = (3, TimeManager.UtcNow);
        VersusScreen.SetEntry(3, isWon ? VersusScreen.State.Win : VersusScreen.State.Lose);
        BotMatch.Prepare();
        BattleLedger.Begin();
        BattleLedger.Settle(isWon);
        UiController.ChangeScreen(VersusScreen.PageName);
        Run(0.5);
        Press(KeyCode.Escape);
        Run(0.5);
    }

    private void LeaveBattle()
    {
        var adverts = Profile.VersusScreenExtraRewardsProfile;
        (adverts.InterstitialLastPeriodResetTime, adverts.InterstitialLastShowTime) = (default, default);
        EndBattle(isWon: true);
        Press(KeyCode.Escape);
    }

    private void Press(KeyCode key)
    {
        game.Stage.Press(key);
        Run(0.6);
    }

    /// <summary>Runs the game with long frames, so that the test takes less time.</summary>
    private void Run(double seconds)
    {
        const double frame = 0.05;
        for (double passed = 0; passed < seconds; passed += frame) game.Stage.Frame(frame);
    }

    /// <summary>A place in the game that offers or shows adverts.</summary>
    /// <param name="Name">Name for assertion messages.</param>
    /// <param name="Placement">The placement that the game reports for the advert.</param>
    /// <param name="Open">Opens the page or popup that offers the advert. For an interstitial advert, also shows it.</param>
    /// <param name="GetRewardCount">Returns a number that increases by one with each reward.</param>
    private sealed record AdSpot(string Name, AdPlacement Placement, Action Open, Func<int> GetRewardCount)
    {
        /// <summary>Whether the advert appears automatically between pages. Otherwise, the player presses a button to watch it.</summary>
        public bool IsInterstitial { get; init; }

        /// <summary>Whether a new day resets the offer. If so, the test changes the clock by no more than two minutes.</summary>
        public bool IsDaily { get; init; }

        /// <summary>Whether the player receives resources as soon as the advert closes.</summary>
        public bool PaysAtOnce { get; init; }
    }
}
