/*
 * Puts two ad units behind one service and lets only one of them show at a time. Initialize must
 * run first, as it sets the listener that later callbacks need. A load requested before the
 * service is ready returns false but stays queued until the service reports that it is
 * initialised. Load and show results reach the listener through the units, while initialisation
 * and revenue pass through this class.
 */
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>
/// Loads and shows adverts from an <see cref="IMediationService"/>. Load requests are queued until the service is initialised.
/// </summary>
public sealed class MediationIntegration : Script, IAdsMediation
{
    private readonly IMediationService service;
    private readonly MediationRewardedAdUnit rewarded;
    private readonly MediationAdUnit interstitial;
    /// <summary>
    /// As a set, it turns repeated requests for a unit into one load.
    /// </summary>
    private readonly HashSet<MediationAdUnit> pendingLoads = [];
    private IAdMediationListener listener = null!;
    /// <summary>
    /// Stays set after the advert closes, so that revenue reported late still gets a placement.
    /// </summary>
    private MediationAdUnit? lastShownUnit;

    public MediationIntegration(IMediationService service)
    {
        this.service = service;
        rewarded = new(this, service);
        interstitial = new(this, service, AdType.Interstitial);
    }

    private enum MediationInitState { NotInitialized, InProgress, Completed, Failed }

    public bool IsInitialized => State == MediationInitState.Completed;

    public bool IsRewardedLoaded => IsInitialized && rewarded.IsLoaded;

    public bool IsInterstitialLoaded => IsInitialized && interstitial.IsLoaded;

    private MediationInitState State { get; set; }

    public void Initialize(IAdMediationListener listener)
    {
        this.listener = listener;
        foreach (var unit in (MediationAdUnit[])[rewarded, interstitial]) unit.Subscribe(listener);
        service.Initialized += OnInitialized;
        service.Earned += OnEarned;
        InitAgent();
    }

    public bool LoadRewarded() => Load(rewarded);

    public bool LoadInterstitial() => Load(interstitial);

    public bool ShowRewarded(AdPlacement placement) => Show(rewarded, placement);

    public bool ShowInterstitial(AdPlacement placement) => Show(interstitial, placement);

    protected override void OnPauseChanged(bool paused) => service.SetPaused(paused);

    private void InitAgent()
    {
        // Set before the call, so that a service that raises Initialized immediately isn't put
        // back to InProgress.
        State = MediationInitState.InProgress;
        try { service.Initialize(); }
        catch (Exception error)
        {
            State = MediationInitState.Failed;
            GameLogger.LogError($"*** {nameof(MediationIntegration)} *** Agent initialization failed. Error: \n{error}", LogChannel.Advertising);
        }
    }

    private void OnInitialized()
    {
        // The service may respond twice, and the listener must be told only once.
        if (IsInitialized) return;
        State = MediationInitState.Completed;
        listener.OnIntegrationInitialized();
        foreach (var unit in pendingLoads) unit.Load();
        pendingLoads.Clear();
    }

    private bool Load(MediationAdUnit unit)
    {
        if (IsInitialized) return unit.Load();
        pendingLoads.Add(unit);
        // Only an exception leads to this state, so each later load request retries
        // initialisation.
        if (State == MediationInitState.Failed) InitAgent();
        return false;
    }

    private bool Show(MediationAdUnit unit, AdPlacement placement)
    {
        // Each unit checks only its own advert, so both are checked here.
        if (!IsInitialized || rewarded.IsShowing || interstitial.IsShowing || !unit.Show(placement)) return false;
        lastShownUnit = unit;
        return true;
    }

    /// <summary>
    /// The event doesn't say which advert earned the money, so the last accepted show request
    /// supplies the placement.
    /// </summary>
    private void OnEarned(string adNetwork, string adUnit, double revenue) =>
        listener.OnRevenue(lastShownUnit?.Placement ?? AdPlacement.None, adNetwork, adUnit, revenue);
}
