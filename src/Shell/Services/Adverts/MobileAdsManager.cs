using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Everything about adverts: those that pay, those that come unasked, and when. As shipped there is nobody who shows any, so nothing is offered for them and nothing runs.
/// </summary>
public sealed class MobileAdsManager : StrictSingleton<MobileAdsManager>, IInitializableSystem, IAdMediationListener
{
    /// <summary>Of an error message, in reports.</summary>
    private const int MaxMessageLength = 99;

    public MobileAdsManager()
    {
        (RewardedUnit, InterstitialUnit) = (new(this), new(this));
        Interstitial = new(() => InterstitialUnit.IsLoaded, InterstitialUnit.ShowAndWait);
    }

    /// <summary>One was accepted and is about to lie over the game.</summary>
    public event Action? AdShowStarted;

    /// <summary>It is over, however it went.</summary>
    public event Action? AdShowEnded;

    /// <summary>What one has earned: its place, network and ad unit, and dollars.</summary>
    public event Action<AdPlacement, string, string, double>? RevenueReceived;

    /// <summary>Adds whoever shows adverts to the manager's object, from the next start on. Null if there are none.</summary>
    public static Func<SceneObject, IAdsMediation>? CreateIntegration { get; set; }

    public string SystemName => "MobileAdsManager";

    public bool IsInitialized { get; private set; }

    public IAdsMediation? Integration { get; private set; }

    public MobileAdsRewardedUnit RewardedUnit { get; }

    public MobileAdsInterstitialUnit InterstitialUnit { get; }

    public MobileAdsInterstitial Interstitial { get; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.MobileAdsManagerInitializing);
        if (CreateIntegration is { } create) Use(create(Object));
        else (AppState.HasAdverts, IsInitialized) = (false, true);
    }

    /// <summary>Offers adverts from now on.</summary>
    public void Use(IAdsMediation integration)
    {
        (Integration, AppState.HasAdverts) = (integration, true);
        var scenes = Stage.Scenes;
        Listen(() => scenes.SceneLoaded += OnSceneLoaded, () => scenes.SceneLoaded -= OnSceneLoaded);
        integration.Initialize(this);
    }

    void IAdMediationListener.OnIntegrationInitialized() => IsInitialized = true;

    void IAdMediationListener.OnLoadStarted(AdType type) => UnitOf(type).OnLoadStarted();

    void IAdMediationListener.OnLoaded(AdType type)
    {
        AnalyticsAggregator.LogAdLoaded(type);
        UnitOf(type).OnLoadEnded();
    }

    void IAdMediationListener.OnLoadFailed(AdType type, AdFailure failure)
    {
        ProfileManager.Profile.AnalyticsProfile.adManagerErrorCountBeforeSuccessfulShow++;
        AnalyticsAggregator.LogAdLoadError(type, failure.Code, Shorten(failure.Message), failure.AdUnitId);
        UnitOf(type).OnLoadEnded();
    }

    void IAdMediationListener.OnShown(AdType type, AdPlacement placement) => UnitOf(type).OnShown(placement);

    void IAdMediationListener.OnShowFailed(AdType type, AdPlacement placement, AdFailure failure)
    {
        ProfileManager.Profile.AnalyticsProfile.adManagerErrorCountBeforeSuccessfulShow++;
        AnalyticsAggregator.LogAdShowError(type, placement, failure.Code, Shorten(failure.Message), failure.AdUnitId, failure.AdNetwork);
        UnitOf(type).OnShowFailed(placement);
    }

    void IAdMediationListener.OnClosedRewarded(AdType type, AdPlacement placement, string adNetwork) => End(type, placement, adNetwork, isRewarded: true);

    void IAdMediationListener.OnClosed(AdType type, AdPlacement placement, string adNetwork) => End(type, placement, adNetwork, isRewarded: false);

    void IAdMediationListener.OnRevenue(AdPlacement placement, string adNetwork, string adUnit, double revenue) => RevenueReceived?.Invoke(placement, adNetwork, adUnit, revenue);

    internal void NotifyShowStarted() => AdShowStarted.Raise();

    internal void NotifyShowEnded() => AdShowEnded.Raise();

    protected override void OnInit() => Object.Keep();

    private static string Shorten(string message) => message.Length > MaxMessageLength ? message[..MaxMessageLength] : message;

    private void End(AdType type, AdPlacement placement, string adNetwork, bool isRewarded)
    {
        ProfileManager.Profile.AnalyticsProfile.CheckNeedLogAdFailRetry();
        UnitOf(type).OnClosed(placement, adNetwork, isRewarded);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == nameof(SceneId.Start)) RewardedUnit.LoadOnceMenuIsThere();
    }

    private MobileAdsUnit UnitOf(AdType type) => type == AdType.Interstitial ? InterstitialUnit : RewardedUnit;
}
