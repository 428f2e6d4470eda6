using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Developer;

/// <summary>Loads and shows simulated adverts of one type, either rewarded or interstitial.</summary>
internal sealed class AdsStubUnit(AdsStubIntegration host, AdvertisementStub advert, IAdMediationListener listener, AdType type)
{
    private const string AdUnitId = "ad_unit_stub", AdNetwork = "ad_network_stub";
    private const float LoadDuration = 0.3f, ShowDelay = 0.1f; // in seconds

    private readonly string logName = type == AdType.Reward ? "Reward Video" : "Interstitial";
    private readonly string statusName = type == AdType.Reward ? "Rewarded video" : "Interstitial";
    private bool isLoading;

    public bool IsLoaded { get; private set; }

    public bool IsShowing { get; private set; }

    private static AdFailure Failure => AdErrors.Simulated with { AdUnitId = AdUnitId, AdNetwork = AdNetwork };

    public bool Load()
    {
        if (IsLoaded) return Refuse("already loaded. Skip load request");
        if (isLoading) return Refuse("loading now. Skip load request");
        if (IsShowing) return Refuse("showing now. Skip load request");
        StatusBar.SetAdStatus($"Loading {statusName}...");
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
        if (!IsLoaded) return Refuse("not loaded. Skip show");
        if (IsShowing) return Refuse("showing now. Skip show request");
        StatusBar.SetAdStatus($"Showing {statusName}...");
        IsLoaded = false;
        IsShowing = true;
        host.StartRoutine(ShowRoutine(placement));
        return true;
    }

    private bool Refuse(string reason)
    {
        host.Log($"{logName} is {reason}.");
        return false;
    }

    private IEnumerator LoadRoutine()
    {
        host.Log(type == AdType.Reward ? "Loading Reward Video..." : "Load Interstitial.");
        yield return Wait.Seconds(MathF.Max(LoadDuration, AdErrors.LoadDelay(type)));

        isLoading = false;
        IsLoaded = !AdErrors.FailsToLoad(type);
        if (IsLoaded)
        {
            StatusBar.SetAdStatus($"{statusName} Loaded");
            listener.OnLoaded(type);
            host.Log($"{logName} loaded.");
        }
        else
        {
            host.Log($"{logName} Load failed. {Failure.Message}.");
            StatusBar.SetAdStatus($"{statusName} load Failed. {Failure.Message}.");
            listener.OnLoadFailed(type, Failure);
        }
    }

    private IEnumerator ShowRoutine(AdPlacement placement)
    {
        host.Log($"Show {logName}. Placement {placement}");
        yield return Wait.Seconds(ShowDelay);
        if (AdErrors.FailsToShow(type))
        {
            host.Log($"{logName} Show failed. {Failure.Message}.");
            StatusBar.SetAdStatus(
                type == AdType.Reward ? $"Rewarded video show Failed. {Failure.Message}" : $"Interstitial show Failed. {Failure.Message}.");
            IsShowing = false;
            listener.OnShowFailed(type, placement, Failure);
            yield break;
        }

        advert.Show(isWatched =>
        {
            IsShowing = false;
            bool isRewarded = isWatched && type == AdType.Reward;
            ReportClosed(isRewarded);
            if (isRewarded) listener.OnClosedRewarded(type, placement, AdNetwork);
            else listener.OnClosed(type, placement, AdNetwork);
        });
        listener.OnShown(type, placement);
    }

    private void ReportClosed(bool isRewarded)
    {
        if (type == AdType.Interstitial)
        {
            host.Log("Interstitial show completed.");
            StatusBar.SetAdStatus("Interstitial show Completed");
            return;
        }
        string result = isRewarded ? "User rewarded" : "User not rewarded";
        host.Log($"{result}.");
        StatusBar.SetAdStatus(result);
    }
}
