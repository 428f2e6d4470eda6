namespace Kelthorn.Services;

/// <summary>
/// Loads and shows adverts. At most one advert of each type is loaded at a time, and only one is shown. The methods return whether a
/// request was accepted. The listener receives the result later. For a shown advert, this is never in the same frame.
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
