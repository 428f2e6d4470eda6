namespace Kelthorn.Services;

/// <summary>
/// Loads and shows adverts. Only one advert of each type can be loaded at a time, and only one advert can be on screen. The methods return
/// whether the request was accepted. The listener receives the result later. The result of showing an advert never arrives in the same
/// frame.
/// </summary>
public interface IAdsMediation
{
    bool IsInitialized { get; }

    bool IsRewardedLoaded { get; }

    bool IsInterstitialLoaded { get; }

    void Initialize(IAdMediationListener listener);

    bool LoadRewarded();

    bool LoadInterstitial();

    bool ShowRewarded(AdPlacement placement);

    bool ShowInterstitial(AdPlacement placement);
}
