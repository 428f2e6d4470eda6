using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Tests.Services;

/// <summary>Tests adverts from a service that responds late, twice, not at all or with an error.</summary>
public sealed class MediationTest
{
    private readonly List<string> heard = [];
    private TrialMediation service = null!;
    private StartedGame game = null!;

    private static MobileAdsManager Manager => MobileAdsManager.Instance;

    [SetUp]
    public void Start()
    {
        game = new();
        heard.Clear();
        service = new() { Player = null };
        Manager.AdShowStarted += () => heard.Add("started");
        Manager.AdShowEnded += () => heard.Add("ended");
        Manager.RewardedUnit.Closed += (placement, isRewarded) => heard.Add($"{placement} {isRewarded}");
        Manager.RewardedUnit.ShowFailed += placement => heard.Add($"{placement} failed");
    }

    [TearDown]
    public void End()
    {
        AppState.HasAdverts = false;
        game.Dispose();
    }

    [Test]
    public void WhatIsAskedForTooEarlyIsLoadedOnceLater()
    {
        TrialMediation.Use(service);
        for (int i = 0; i < 3; i++) Assert.That(Manager.RewardedUnit.RequestLoad(), Is.False);
        service.AnswerInitialized();
        service.AnswerInitialized();
        Assert.That(service.Calls, Is.EqualTo(new[] { "initialize", "load Reward" }));
        Assert.That(Manager.RewardedUnit.TryRequestLoad(), Is.False, "an advert is already being loaded");
        service.AnswerLoadFailed(AdType.Reward);
        Assert.That(Manager.RewardedUnit.TryRequestLoad(), Is.False, "too soon after the last attempt");
        game.Stage.Run(7.1);
        Assert.That(Manager.RewardedUnit.TryRequestLoad());
    }

    /// <param name="rewardAfter">
    /// Time between the end of the advert and its reward, in seconds. Negative if the reward comes first, null if there is none.
    /// </param>
    /// <param name="outcome">"True" if the player should receive the reward, otherwise "False".</param>
    [TestCase(null, "False")]
    [TestCase(-1.0, "True", TestName = "The reward may come before the advert closes")]
    [TestCase(0.05, "True", TestName = "The reward may come just after the advert has closed")]
    [TestCase(0.5, "False", TestName = "A reward that comes too late is ignored")]
    public void AnAdvertPaysOnce(double? rewardAfter, string outcome)
    {
        Load(AdType.Reward);
        Assert.That((Manager.RewardedUnit.Show(AdPlacement.Quest_update), Manager.RewardedUnit.Show(AdPlacement.Timer_decrease)), Is.EqualTo((true, false)));
        game.Stage.Run(0.1);

        service.AnswerOpened(AdType.Reward);
        if (rewardAfter < 0) service.AnswerRewarded();
        service.AnswerClosed(AdType.Reward);
        service.AnswerClosed(AdType.Reward);
        if (rewardAfter > 0)
        {
            game.Stage.Run(rewardAfter.Value);
            service.AnswerRewarded();
        }

        game.Stage.Run(1);
        Assert.That(heard, Is.EqualTo(new[] { "started", "ended", $"Quest_update {outcome}" }));
        Assert.That(service.Calls.TakeLast(2), Is.EqualTo(new[] { "show quest_update", "load Reward" }), "the next advert is loaded");
    }

    [Test]
    public void ErrorsAreCountedUntilAnAdvertWasSeen()
    {
        var record = ProfileManager.Profile.AnalyticsProfile;
        Load(AdType.Reward);
        Manager.RewardedUnit.Show(AdPlacement.Sponsor_quest);
        game.Stage.Run(0.1);
        service.AnswerShowFailed(AdType.Reward);
        Assert.That((heard[^1], record.adManagerErrorCountBeforeSuccessfulShow), Is.EqualTo(("Sponsor_quest failed", 1)));

        Manager.RewardedUnit.Show(AdPlacement.Sponsor_quest);
        game.Stage.Run(0.1);
        service.AnswerClosed(AdType.Reward);
        game.Stage.Run(0.2);
        Assert.That((heard[^1], record.adManagerErrorCountBeforeSuccessfulShow), Is.EqualTo(("Sponsor_quest False", 0)));
    }

    /// <summary>A page transition shows an advert and waits for it. Whatever happens to the advert, the transition must finish.</summary>
    [TestCase("closes", 0.3)]
    [TestCase("fails", 0.3)]
    [TestCase("never opens", 10.3)]
    [TestCase("closes after adverts were switched off", 0.3)]
    public void TheScreenIsUncovered(string end, double seconds)
    {
        Load(AdType.Interstitial);
        bool isDone = false;
        Manager.Interstitial.Request(AdPlacement.Win_core_gameplay);
        UITransitionEffect.I.PlayTransition(() => isDone = true);
        game.Stage.Run(1);
        Assert.That((isDone, UITransitionEffect.I.IsShown), Is.EqualTo((false, true)));

        if (end != "never opens") service.AnswerOpened(AdType.Interstitial);
        if (end.EndsWith("off")) ProfileManager.Profile.IsNoInterAds = true;
        if (end == "fails") service.AnswerShowFailed(AdType.Interstitial);
        else if (end != "never opens") service.AnswerClosed(AdType.Interstitial);
        game.Stage.Run(seconds + 1);
        Assert.That((isDone, UITransitionEffect.I.IsShown), Is.EqualTo((true, false)));
    }

    private void Load(AdType type)
    {
        TrialMediation.Use(service);
        service.AnswerInitialized();
        if (type == AdType.Interstitial) Manager.InterstitialUnit.RequestLoad();
        service.AnswerReady(type);
    }
}
