using System.Collections;
using Kelthorn.App;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>
/// Adverts that come unasked. A page that ends a piece of play requests one; it comes when the screen is next covered, which stays so until the advert is over. How many there
/// are in a period is counted by <see cref="Menus.VersusScreenExtraRewardsProfile"/>.
/// </summary>
/// <param name="isLoaded">One is ready.</param>
/// <param name="showAndWait">Shows it and ends when it is over.</param>
public sealed class MobileAdsInterstitial(Func<bool> isLoaded, Func<AdPlacement, IEnumerator> showAndWait)
{
    private AdPlacement? pending;

    public static bool IsEnabled => AppState.HasAdverts && MaxViews > 0;

    /// <summary>In one period.</summary>
    public static int MaxViews => RemoteConfigManager.Exists ? RemoteConfigManager.Instance.GetInt(RemoteConfigKey.InterstitialMaxViews) : 0;

    public void Request(AdPlacement placement) => pending = placement;

    public void Cancel() => pending = null;

    /// <summary>Takes no time if none was requested, or none is ready; then the request is forgotten.</summary>
    public IEnumerator ShowPending()
    {
        if (pending is not { } placement) yield break;
        pending = null;
        if (!isLoaded()) yield break;
        ProfileManager.Profile.VersusScreenExtraRewardsProfile.ProcessInterstitialShown();
        yield return showAndWait(placement);
    }
}
