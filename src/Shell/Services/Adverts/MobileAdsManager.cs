using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Manages rewarded and interstitial adverts. The released game has no ad network, so it shows no adverts and offers no rewards for them.
/// </summary>
public sealed class MobileAdsManager : StrictSingleton<MobileAdsManager>, IInitializableSystem, IAdMediationListener
{
    /// <summary>Maximum length of an error message in analytics events, in characters.</summary>
    private const int MaxMessageLength = 99;

    public MobileAdsManager()
    {
        RewardedUnit = new(this);
        InterstitialUnit = new(this);
        Interstitial = new(() => InterstitialUnit.IsLoaded, InterstitialUnit.ShowAndWait);
    }

    /// <summary>Raised when an advert is about to cover the game.</summary>
    public event Action? AdShowStarted;

    /// <summary>Raised when an advert has closed or couldn't be shown.</summary>
    public event Action? AdShowEnded;

    /// <summary>
    /// Raised when an advert has earned money. The arguments are the placement, the network, the ad unit and the amount in US dollars.
    /// </summary>
    public event Action<AdPlacement, string, string, double>? RevenueReceived;

    /// <summary>
    /// Factory that adds an ad network's component to this manager's object. Null if the game has no adverts. Set this before the game
    /// starts.
    /// </summary>
    public static Func<SceneObject, IAdsMediation>? CreateIntegration { get; set; }

    public string SystemName => "MobileAdsManager";

    public bool IsInitialized { get; private set; }

    public IAdsMediation? Integration { get; private set; }

    public MobileAdsRewardedUnit RewardedUnit { get; }

    public MobileAdsInterstitialUnit InterstitialUnit { get; }

    /// <summary>Shows interstitial adverts during page transitions, if a page has requested one.</summary>
    public MobileAdsInterstitial Interstitial { get; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.MobileAdsManagerInitializing);
        if (CreateIntegration is { } create)
        {
            Use(create(Object));
        }
        else
        {
            AppState.HasAdverts = false;
            IsInitialized = true;
        }
    }

    /// <summary>Connects an ad network and starts offering its adverts.</summary>
    public void Use(IAdsMediation integration)
    {
        Integration = integration;
        AppState.HasAdverts = true;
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

    void IAdMediationListener.OnClosedRewarded(AdType type, AdPlacement placement, string adNetwork) =>
        End(type, placement, adNetwork, isRewarded: true);

    void IAdMediationListener.OnClosed(AdType type, AdPlacement placement, string adNetwork) =>
        End(type, placement, adNetwork, isRewarded: false);

    void IAdMediationListener.OnRevenue(AdPlacement placement, string adNetwork, string adUnit, double revenue) =>
        RevenueReceived?.Invoke(placement, adNetwork, adUnit, revenue);

    internal void NotifyShowStarted() => AdShowStarted.Raise();

    internal void NotifyShowEnded() => AdShowEnded.Raise();

    protected override void OnInit() => Object.MakePersistent();

    private static string Shorten(string message) => message.Length > MaxMessageLength ? message[..MaxMessageLength] : message;

    private void End(AdType type, AdPlacement placement, string adNetwork, bool isRewarded)
    {
        ProfileManager.Profile.AnalyticsProfile.CheckNeedLogAdFailRetry();
        UnitOf(type).OnClosed(placement, adNetwork, isRewarded);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == nameof(SceneId.Start)) RewardedUnit.StartAutoLoad();
    }

    private MobileAdsUnit UnitOf(AdType type) => type == AdType.Interstitial ? InterstitialUnit : RewardedUnit;
}
