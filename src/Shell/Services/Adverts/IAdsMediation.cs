namespace Kelthorn.Services;

/// <summary>
/// Loads adverts and shows them. Whether it begins to is its answer; how that ends it reports to its listener, never before the next frame. One advert of each type is loaded
/// at a time, and only one is shown.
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
