using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>
/// Shows interstitial adverts, which appear without the player asking for them. Players can pay to remove them. Paying doesn't
/// interrupt an advert that is already visible.
/// </summary>
public sealed class MobileAdsInterstitialUnit(MobileAdsManager manager) : MobileAdsUnit(manager)
{
    /// <summary>
    /// How long to wait for an advert to appear, in seconds of real time. After this time, the game continues without it.
    /// </summary>
    private const double StartTimeout = 10;

    public override bool IsLoaded => !ProfileManager.Profile.IsNoInterAds && Integration?.IsInterstitialLoaded == true;

    public bool RequestLoad() => !ProfileManager.Profile.IsNoInterAds && Integration?.LoadInterstitial() == true;

    /// <summary>Shows an advert and waits until it has closed. Ends immediately if no advert is available.</summary>
    public IEnumerator ShowAndWait(AdPlacement placement)
    {
        if (!Show(placement)) yield break;
        double start = Time.UnscaledNow;
        while (IsShowing && (HasOpened || Time.UnscaledNow < start + StartTimeout)) yield return null;
    }

    internal override void OnClosed(AdPlacement placement, string adNetwork, bool isRewarded)
    {
        AnalyticsAggregator.LogAdInterstitialVideoView(placement, adNetwork);
        base.OnClosed(placement, adNetwork, isRewarded);
    }

    protected override bool Begin(AdPlacement placement) => Integration!.ShowInterstitial(placement);
}
