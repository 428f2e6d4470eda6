using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Developer;

/// <summary>Simulated ad network for testing adverts without a real one. Use <see cref="AdErrors"/> to simulate failures.</summary>
public sealed class AdsStubIntegration : Script, IAdsMediation
{
    private const float InitializationDuration = 1;

    private IAdMediationListener listener = null!;
    private AdsStubUnit rewarded = null!, interstitial = null!;

    public bool IsInitialized { get; private set; }

    public bool IsRewardedLoaded => rewarded.IsLoaded;

    public bool IsInterstitialLoaded => interstitial.IsLoaded;

    public void Initialize(IAdMediationListener listener)
    {
        this.listener = listener;
        var advert = AdvertisementStub.Create();
        rewarded = new(this, advert, listener, AdType.Reward);
        interstitial = new(this, advert, listener, AdType.Interstitial);
        StartRoutine(FinishInitialization());
    }

    public bool LoadRewarded() => IsInitialized && rewarded.Load();

    public bool LoadInterstitial() => IsInitialized && interstitial.Load();

    public bool ShowRewarded(AdPlacement placement) => !interstitial.IsShowing && rewarded.Show(placement);

    public bool ShowInterstitial(AdPlacement placement) => !rewarded.IsShowing && interstitial.Show(placement);

    private IEnumerator FinishInitialization()
    {
        yield return Wait.Seconds(InitializationDuration);
        IsInitialized = true;
        listener.OnIntegrationInitialized();
    }
}
