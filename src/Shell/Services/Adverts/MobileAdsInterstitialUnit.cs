using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>Adverts that come unasked. Who has bought his way out of them gets none, but one that he sees is still waited for.</summary>
public sealed class MobileAdsInterstitialUnit(MobileAdsManager manager) : MobileAdsUnit(manager)
{
    /// <summary>Real seconds in which an accepted advert opens, or the game goes on without it.</summary>
    private const double StartTimeout = 10;

    public override bool IsLoaded => !ProfileManager.Profile.IsNoInterAds && Integration?.IsInterstitialLoaded == true;

    public bool RequestLoad() => !ProfileManager.Profile.IsNoInterAds && Integration?.LoadInterstitial() == true;

    /// <summary>Until it is over; no time at all if there is none.</summary>
    public IEnumerator ShowAndWait(AdPlacement placement)
    {
        if (!Show(placement)) yield break;
        for (double start = Time.UnscaledNow; IsShowing && (HasOpened || Time.UnscaledNow < start + StartTimeout);) yield return null;
    }

    internal override void OnClosed(AdPlacement placement, string adNetwork, bool isRewarded)
    {
        AnalyticsAggregator.LogAdInterstitialVideoView(placement, adNetwork);
        base.OnClosed(placement, adNetwork, isRewarded);
    }

    protected override bool Begin(AdPlacement placement) => Integration!.ShowInterstitial(placement);
}
