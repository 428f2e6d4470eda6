using System.Collections;
using Kelthorn.App;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>
/// Shows interstitial adverts, which the player hasn't asked for. A page requests an advert after a battle, and the next page transition
/// shows it and waits until it has closed. <see cref="Menus.VersusScreenExtraRewardsProfile"/> limits how often adverts are shown.
/// </summary>
/// <param name="isLoaded">Returns whether an advert is ready.</param>
/// <param name="showAndWait">Creates a coroutine that shows an advert and ends when it has closed.</param>
public sealed class MobileAdsInterstitial(Func<bool> isLoaded, Func<AdPlacement, IEnumerator> showAndWait)
{
    private AdPlacement? pendingPlacement;

    public static bool IsEnabled => AppState.HasAdverts && MaxViews > 0;

    /// <summary>
    /// Maximum number of interstitial adverts per <see cref="Menus.VersusScreenAdSettings.InterstitialRechargePeriod"/>. 0 turns them off.
    /// </summary>
    public static int MaxViews => RemoteConfigManager.Exists ? RemoteConfigManager.Instance.GetInt(RemoteConfigKey.InterstitialMaxViews) : 0;

    public void Request(AdPlacement placement) => pendingPlacement = placement;

    public void Cancel() => pendingPlacement = null;

    /// <summary>
    /// Shows the requested advert and waits until it has closed. Does nothing if none was requested. If no advert is ready, the request is
    /// dropped.
    /// </summary>
    public IEnumerator ShowPending()
    {
        if (pendingPlacement is not { } placement) yield break;
        pendingPlacement = null;
        if (!isLoaded()) yield break;

        ProfileManager.Profile.VersusScreenExtraRewardsProfile.ProcessInterstitialShown();
        yield return showAndWait(placement);
    }
}
