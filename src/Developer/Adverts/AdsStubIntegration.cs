using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Developer;

/// <summary>Simulated ad network for testing adverts without a real one. Use <see cref="AdErrors"/> to simulate failures.</summary>
public sealed class AdsStubIntegration : Script, IAdsMediation, IDebugLogger
{
    private const float InitializationDuration = 1;

    private IAdMediationListener listener = null!;
    private AdsStubUnit rewarded = null!, interstitial = null!;
    private InitState state;

    private enum InitState { NotInitialized, InProgress, Completed }

    public bool IsInitialized => state == InitState.Completed;

    public bool IsRewardedLoaded => rewarded.IsLoaded;

    public bool IsInterstitialLoaded => interstitial.IsLoaded;

    public void Initialize(IAdMediationListener listener)
    {
        if (state != InitState.NotInitialized)
        {
            Log(IsInitialized ? "Initialization is already completed. Skip." : "Initialization is already in progress. Skip.");
            return;
        }

        this.listener = listener;
        var advert = AdvertisementStub.Create();
        rewarded = new(this, advert, listener, AdType.Reward);
        interstitial = new(this, advert, listener, AdType.Interstitial);
        StartRoutine(RunInitialization());
    }

    public bool LoadRewarded() => CanLoad("reward video") && rewarded.Load();

    public bool LoadInterstitial() => CanLoad("interstitial") && interstitial.Load();

    public bool ShowRewarded(AdPlacement placement) => !interstitial.IsShowing && rewarded.Show(placement);

    public bool ShowInterstitial(AdPlacement placement) => !rewarded.IsShowing && interstitial.Show(placement);

    internal void Log(string text) => this.LogDebug($"*** AdsStubIntegration *** {text}");

    private bool CanLoad(string advert)
    {
        if (IsInitialized) return true;
        string reason = state == InitState.InProgress ? "Initialization is in progress" : "Not initialized";
        Log($"{reason}. Skip load {advert}.");
        return false;
    }

    private IEnumerator RunInitialization()
    {
        Log("Initializing...");
        StatusBar.SetAdStatus("Initializing...");
        state = InitState.InProgress;
        yield return Wait.Seconds(InitializationDuration);
        state = InitState.Completed;
        StatusBar.SetAdStatus("Initialized");
        listener.OnIntegrationInitialized();
        Log("Initialized.");
    }
}
