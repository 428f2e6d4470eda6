using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;

namespace Kelthorn.Developer;

/// <summary>Loads and shows simulated adverts of one type, either rewarded or interstitial.</summary>
internal sealed class AdsStubUnit(Component host, AdvertisementStub advert, IAdMediationListener listener, AdType type)
{
    private const string AdUnitId = "ad_unit_stub", AdNetwork = "ad_network_stub";
    private const float LoadDuration = 0.3f, ShowDelay = 0.1f; // in seconds

    private bool isLoading;

    public bool IsLoaded { get; private set; }

    public bool IsShowing { get; private set; }

    private static AdFailure Failure => AdErrors.Simulated with { AdUnitId = AdUnitId, AdNetwork = AdNetwork };

    public bool Load()
    {
        if (IsLoaded || isLoading || IsShowing) return false;
        isLoading = true;
        listener.OnLoadStarted(type);
        host.StartRoutine(LoadRoutine());
        return true;
    }

    /// <summary>Shows the loaded advert and uses it up, even if it fails to show. Load another one before the next call.</summary>
    /// <param name="placement">Ad placement to report to the listener.</param>
    /// <returns>False if no advert is loaded or one is already showing.</returns>
    public bool Show(AdPlacement placement)
    {
        if (!IsLoaded || IsShowing) return false;
        IsLoaded = false;
        IsShowing = true;
        host.StartRoutine(ShowRoutine(placement));
        return true;
    }

    private IEnumerator LoadRoutine()
    {
        yield return Wait.Seconds(MathF.Max(LoadDuration, AdErrors.LoadDelay(type)));
        isLoading = false;
        IsLoaded = !AdErrors.FailsToLoad(type);
        if (IsLoaded) listener.OnLoaded(type);
        else listener.OnLoadFailed(type, Failure);
    }

    private IEnumerator ShowRoutine(AdPlacement placement)
    {
        yield return Wait.Seconds(ShowDelay);
        if (AdErrors.FailsToShow(type))
        {
            IsShowing = false;
            listener.OnShowFailed(type, placement, Failure);
            yield break;
        }

        advert.Show(isWatched =>
        {
            IsShowing = false;
            if (isWatched && type == AdType.Reward) listener.OnClosedRewarded(type, placement, AdNetwork);
            else listener.OnClosed(type, placement, AdNetwork);
        });
        listener.OnShown(type, placement);
    }
}
