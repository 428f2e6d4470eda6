using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>
/// Loads and shows rewarded adverts. Tries to keep one ready at all times by requesting the next one after each advert, and again every
/// <see cref="AutoAdLoadPeriod"/> seconds in case that fails.
/// </summary>
public sealed class MobileAdsRewardedUnit(MobileAdsManager manager) : MobileAdsUnit(manager)
{
    /// <summary>Interval between automatic load requests, in seconds.</summary>
    public const float AutoAdLoadPeriod = 60;

    /// <summary>Delay between the menus appearing and the first load request, in seconds.</summary>
    private const float FirstLoadDelay = 2;

    private readonly AdLoadRequestAvailabilityController requestLimiter = new();
    private Routine? autoLoadRoutine;

    public override bool IsLoaded => Integration?.IsRewardedLoaded == true;

    /// <summary>
    /// Requests a new advert immediately and restarts the timer for automatic requests. Returns whether the request was accepted.
    /// </summary>
    public bool RequestLoad()
    {
        autoLoadRoutine?.Stop();
        bool isStarted = Integration?.LoadRewarded() == true;
        autoLoadRoutine = Manager.StartRoutine(KeepLoaded());
        return isStarted;
    }

    /// <summary>
    /// Requests a new advert in response to a click. Returns false if a request is in progress or the last one was only seconds ago.
    /// </summary>
    public bool TryRequestLoad() => requestLimiter.CanRequestLoad && RequestLoad();

    /// <summary>
    /// Starts requesting adverts automatically. The first request waits until the menus are visible, to avoid slowing down start-up.
    /// </summary>
    internal void StartAutoLoad() => autoLoadRoutine ??= Manager.StartRoutine(AwaitMenu());

    internal override void OnLoadStarted() => requestLimiter.OnLoadStarted();

    internal override void OnLoadEnded() => requestLimiter.IsLoading = false;

    internal override void OnClosed(AdPlacement placement, string adNetwork, bool isRewarded)
    {
        if (isRewarded) AnalyticsAggregator.LogAdRewardVideoView(placement, adNetwork);
        base.OnClosed(placement, adNetwork, isRewarded);
        RequestLoad();
    }

    internal override void OnShowFailed(AdPlacement placement)
    {
        base.OnShowFailed(placement);
        RequestLoad();
    }

    protected override bool Begin(AdPlacement placement)
    {
        if (!Integration!.ShowRewarded(placement)) return false;
        AnalyticsAggregator.LogAdRequest(AdType.Reward, placement);
        return true;
    }

    private IEnumerator AwaitMenu()
    {
        while (UITransitionEffect.Exists && UITransitionEffect.I.IsShown) yield return null;
        yield return Wait.Seconds(FirstLoadDelay);
        Integration?.LoadRewarded();
        yield return KeepLoaded();
    }

    private IEnumerator KeepLoaded()
    {
        while (true)
        {
            yield return Wait.Seconds(AutoAdLoadPeriod);
            Integration?.LoadRewarded();
        }
    }
}
