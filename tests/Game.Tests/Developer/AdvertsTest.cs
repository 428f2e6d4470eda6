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

/// <summary>Tests simulated adverts: those that players watch for a reward, and those between pages.</summary>
public sealed class AdvertsTest
{
    /// <summary>Noon on a day in the middle of a season.</summary>
    private static readonly DateTime noon = new(2027, 1, 19, 12, 0, 0);

    /// <summary>Pages with adverts, except for the home page.</summary>
    private static readonly string[] others = [BattlePassScreen.PageName, ShopScreen.PageName, VersusScreen.PageName];

    private Machine machine = null!;
    private DeveloperGame game = null!;
    private Random random = null!;

    /// <summary>Number of coins in the shop's free offer.</summary>
    private int freeLot;

    private enum Ending { Watched, Skipped, NotShown, NotLoaded }

    private static ProfileData Profile => ProfileManager.Profile;

    private static MobileAdsManager Manager => MobileAdsManager.Instance;

    /// <summary>Total amount of all the player's resources.</summary>
    private static int Wealth => Profile.ResourcesValue.Values.Sum();

    private static int Coins => ProfileManager.GetResource(ResourceType.Coins);

    private Place[] Places =>
    [
        new("shorter wait for a gift", AdPlacement.Timer_decrease, OpenGift, static () => -Profile.CurGiftRewardedVideoCount) { IsOfTheDay = true },
        new("another quest", AdPlacement.Quest_update, OpenQuest, static () => -Profile.QuestsProfile.CurQuestVideoReplacesAmount) { IsOfTheDay = true },
        new("tokens", AdPlacement.Quest_update, OpenTokens, static () => BattlePassProfile.Profile.NumberTokenPurchases) { IsOfTheDay = true },
        new("sponsor", AdPlacement.Sponsor_quest, OpenSponsors, CountEmptySponsorSlots) { IsOfTheDay = true },
        new("shop", AdPlacement.Shop_ad_reward, OpenShop, () => Coins / freeLot) { PaysAtOnce = true },
        .. from i in Enumerable.Range(0, FreePresents.AdvertPresents)
           let placement = AdPlacement.Free_ad_reward_1 + i
           select new Place($"free present {i + 1}", placement, () => OpenFree(i), static () => Profile.CurrentProgressRewardADS) { PaysAtOnce = true },
        new("extra reward", AdPlacement.Resource_ad_reward, OpenExtraReward, static () => ProfileManager.GetResource(ResourceType.Gems) / 5)
        {
            PaysAtOnce = true,
        },
        new("extra card", AdPlacement.Resource_ad_reward, OpenExtraCard, static () => -Profile.CurGiftRewardedVideoCountCardADS)
        {
            PaysAtOnce = true,
            IsOfTheDay = true,
        },
        new("victory", AdPlacement.Win_battle_bonus, () => EndBattle(isWon: true), static () => CountBattleRewards(isWon: true)) { PaysAtOnce = true },
        new("defeat", AdPlacement.Lose_battle_bonus, () => EndBattle(isWon: false), static () => CountBattleRewards(isWon: false)) { PaysAtOnce = true },
        new("between pages", AdPlacement.Win_core_gameplay, LeaveBattle, static () => 0) { IsUnasked = true },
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
    public void WatchedOnesPayOnceAndTheScreenIsNeverLeftCovered(int adverts, int seed)
    {
        random = new(seed);
        var places = Places;
        Dictionary<(string, Ending), int> seen = [];

        for (int i = 0; i < adverts; i++)
        {
            var place = places[i < places.Length ? i : random.Next(places.Length)];
            var ending = i < places.Length ? Ending.Watched : (Ending)random.Next(4);
            string what = $"advert {i}: {place.Name}, {ending}";
            try { Try(place, ending, what); }
            catch (InvalidOperationException error) { Assert.Fail($"{what}: {error}"); }
            seen[(place.Name, ending)] = seen.GetValueOrDefault((place.Name, ending)) + 1;
        }

        foreach (var place in seen.GroupBy(static pair => pair.Key.Item1))
        {
            var counts = place.OrderBy(static pair => pair.Key.Item2).Select(static pair => $"{pair.Value} {pair.Key.Item2}");
            TestContext.Out.WriteLine($"{place.Key}: {string.Join(", ", counts)}");
        }
    }

    [Test]
    public void AdvertsBetweenPagesAreRationed()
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
        if (type == AdType.Reward) (AdErrors.SimulateRewardedLoadError, AdErrors.SimulateRewardedShowError) = (toLoad, toShow);
        else (AdErrors.SimulateInterstitialLoadError, AdErrors.SimulateInterstitialShowError) = (toLoad, toShow);
    }

    /// <summary>Opens an advert, ends it in the given way and checks the reward.</summary>
    /// <param name="place">The place where the advert is shown.</param>
    /// <param name="ending">How the advert ends.</param>
    /// <param name="what">Description of the advert, for assertion messages.</param>
    private void Try(Place place, Ending ending, string what)
    {
        TimeManager.I.Ahead += noon - TimeManager.Now;
        var type = place.IsUnasked ? AdType.Interstitial : AdType.Reward;
        Prepare(type, ending);
        place.Open();

        (int paid, int wealth) = (place.Paid(), Wealth);
        var advert = game.Stage.Stage.FindAll<AdvertisementStub>(inactiveToo: true).Single().Object;
        if (!place.IsUnasked) FindButton(place).Click();
        Run(0.6);

        bool isSeen = ending is Ending.Watched or Ending.Skipped;
        Assert.That(advert.IsActive, Is.EqualTo(isSeen), what);
        if (isSeen)
        {
            // While an advert is shown, the clock may be changed, and the page behind the advert may be replaced.
            bool isClockChanged = random.Next(3) == 0;
            if (isClockChanged) TimeManager.I.Ahead += TimeSpan.FromMinutes(place.IsOfTheDay ? random.Next(-2, 2) : random.Next(-600, 600));
            if (random.Next(3) == 0 && !place.IsUnasked) UiController.ChangeScreen(BottomMainUI.PageName);
            if (ending == Ending.Watched) Run(3.2);
            else Press(KeyCode.Escape);
            Press(KeyCode.Escape);
            Assert.That(advert.IsActive, Is.False, what);
        }

        Run(0.5);
        if (ending == Ending.NotShown && !place.IsUnasked)
            Assert.That(Manager.RewardedUnit.IsLoaded, $"{what}: the next advert is ready at once");
        bool pays = ending == Ending.Watched && !place.IsUnasked;
        Assert.That(place.Paid() - paid, Is.EqualTo(pays ? 1 : 0), what);
        if (!pays || place.PaysAtOnce) Assert.That(Wealth > wealth, Is.EqualTo(pays), what);
        GoHome(what);
    }

    /// <summary>Makes sure that an advert is ready, or that none can be loaded.</summary>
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

    private Button FindButton(Place place)
    {
        var stage = game.Stage.Stage;
        switch (place.Placement)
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
    private void GoHome(string what)
    {
        for (int i = 0; i < 40 && !IsHome(); i++) Press(KeyCode.Escape);
        Assert.That(IsHome(), what);

        static bool IsHome() => !others.Any(UiController.IsPageShown) && !UiController.HasPopup && OverlayPopupController.I.HasNoActivePopup()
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
        slot.Put(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.Headshots));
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
            slot.Put(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.WatchAds));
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
        freeLot = int.Parse(ShopState.FindStall(PriceCurrency.Free)!.GetLots()[0].Amount);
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
        BattleLedger.Open();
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

    /// <summary>A place in the game where adverts are shown.</summary>
    /// <param name="Name">Name for assertion messages.</param>
    /// <param name="Placement">The placement that the game reports for the advert.</param>
    /// <param name="Open">Opens the page or popup that offers the advert. For an interstitial advert, also shows it.</param>
    /// <param name="Paid">Returns a number that increases by one with each reward.</param>
    private sealed record Place(string Name, AdPlacement Placement, Action Open, Func<int> Paid)
    {
        /// <summary>Whether the advert appears by itself between pages. Otherwise, the player presses a button to watch it.</summary>
        public bool IsUnasked { get; init; }

        /// <summary>Whether a new day resets the offer. The test doesn't change the clock by more than two minutes in that case.</summary>
        public bool IsOfTheDay { get; init; }

        /// <summary>Whether the player receives resources as soon as the advert has closed.</summary>
        public bool PaysAtOnce { get; init; }
    }
}
