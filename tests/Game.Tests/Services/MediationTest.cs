using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Tests.Services;

/// <summary>Tests adverts from a service that responds late, twice, not at all or with an error.</summary>
public sealed class MediationTest
{
    private readonly List<string> events = [];
    private FakeAdService service = null!;
    private StartedGame game = null!;

    private static MobileAdsManager Manager => MobileAdsManager.Instance;

    [SetUp]
    public void Start()
    {
        game = new();
        events.Clear();
        service = new() { IsWatchedToEnd = null };
        Manager.AdShowStarted += () => events.Add("started");
        Manager.AdShowEnded += () => events.Add("ended");
        Manager.RewardedUnit.Closed += (placement, isRewarded) => events.Add($"{placement} {isRewarded}");
        Manager.RewardedUnit.ShowFailed += placement => events.Add($"{placement} failed");
    }

    [TearDown]
    public void End()
    {
        AppState.HasAdverts = false;
        game.Dispose();
    }

    [Test]
    public void AnAdvertRequestedTooEarlyIsLoadedOnceTheServiceIsReady()
    {
        FakeAdService.Use(service);
        for (int i = 0; i < 3; i++) Assert.That(Manager.RewardedUnit.RequestLoad(), Is.False);
        service.RaiseInitialized();
        service.RaiseInitialized();
        Assert.That(service.Calls, Is.EqualTo(new[] { "initialize", "load Reward" }));
        Assert.That(Manager.RewardedUnit.TryRequestLoad(), Is.False, "an advert is already being loaded");
        service.RaiseLoadFailed(AdType.Reward);
        Assert.That(Manager.RewardedUnit.TryRequestLoad(), Is.False, "too soon after the last attempt");
        game.Stage.Run(7.1);
        Assert.That(Manager.RewardedUnit.TryRequestLoad());
    }

    /// <summary>The service reports twice that the advert has closed. The reward may arrive before or after that.</summary>
    /// <param name="rewardDelay">
    /// Time between the end of the advert and its reward, in seconds. Negative if the reward comes first, null if there is none.
    /// </param>
    /// <param name="expectedResult">"True" if the player should receive the reward, otherwise "False".</param>
    [TestCase(null, "False")]
    [TestCase(-1.0, "True", TestName = "The reward may come before the advert closes")]
    [TestCase(0.05, "True", TestName = "The reward may come just after the advert has closed")]
    [TestCase(0.5, "False", TestName = "A reward that comes too late is ignored")]
    public void AnAdvertIsRewardedOnlyOnce(double? rewardDelay, string expectedResult)
    {
        LoadAdvert(AdType.Reward);
        Assert.That((Manager.RewardedUnit.Show(AdPlacement.Quest_update), Manager.RewardedUnit.Show(AdPlacement.Timer_decrease)), Is.EqualTo((true, false)));
        game.Stage.Run(0.1);

        service.RaiseOpened(AdType.Reward);
        if (rewardDelay < 0) service.RaiseRewarded();
        service.RaiseClosed(AdType.Reward);
        service.RaiseClosed(AdType.Reward);
        if (rewardDelay > 0)
        {
            game.Stage.Run(rewardDelay.Value);
            service.RaiseRewarded();
        }

        game.Stage.Run(1);
        Assert.That(events, Is.EqualTo(new[] { "started", "ended", $"Quest_update {expectedResult}" }));
        Assert.That(service.Calls.TakeLast(2), Is.EqualTo(new[] { "show quest_update", "load Reward" }), "the next advert is loaded");
    }

    [Test]
    public void ErrorsAreCountedUntilAnAdvertHasBeenShown()
    {
        var analytics = ProfileManager.Profile.AnalyticsProfile;
        LoadAdvert(AdType.Reward);
        Manager.RewardedUnit.Show(AdPlacement.Sponsor_quest);
        game.Stage.Run(0.1);
        service.RaiseShowFailed(AdType.Reward);
        Assert.That((events[^1], analytics.adManagerErrorCountBeforeSuccessfulShow), Is.EqualTo(("Sponsor_quest failed", 1)));

        Manager.RewardedUnit.Show(AdPlacement.Sponsor_quest);
        game.Stage.Run(0.1);
        service.RaiseClosed(AdType.Reward);
        game.Stage.Run(0.2);
        Assert.That((events[^1], analytics.adManagerErrorCountBeforeSuccessfulShow), Is.EqualTo(("Sponsor_quest False", 0)));
    }

    /// <summary>A page transition can show an advert and wait for it. It must finish even if the advert fails or never opens.</summary>
    [TestCase("closes", 0.3)]
    [TestCase("fails", 0.3)]
    [TestCase("never opens", 10.3)]
    [TestCase("closes after adverts were switched off", 0.3)]
    public void ATransitionFinishesWhateverHappensToItsAdvert(string outcome, double seconds)
    {
        LoadAdvert(AdType.Interstitial);
        bool isDone = false;
        Manager.Interstitial.Request(AdPlacement.Win_core_gameplay);
        UITransitionEffect.I.PlayTransition(() => isDone = true);
        game.Stage.Run(1);
        Assert.That((isDone, UITransitionEffect.I.IsShown), Is.EqualTo((false, true)));

        if (outcome != "never opens") service.RaiseOpened(AdType.Interstitial);
        if (outcome.EndsWith("off")) ProfileManager.Profile.IsNoInterAds = true;
        if (outcome == "fails") service.RaiseShowFailed(AdType.Interstitial);
        else if (outcome != "never opens") service.RaiseClosed(AdType.Interstitial);
        game.Stage.Run(seconds + 1);
        Assert.That((isDone, UITransitionEffect.I.IsShown), Is.EqualTo((true, false)));
    }

    private void LoadAdvert(AdType type)
    {
        FakeAdService.Use(service);
        service.RaiseInitialized();
        if (type == AdType.Interstitial) Manager.InterstitialUnit.RequestLoad();
        service.RaiseReady(type);
    }
}
