using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>
/// Adverts that pay. From the first page on there is always to be one: it asks for the next after each, and every <see cref="AutoAdLoadPeriod"/> seconds for where that failed.
/// </summary>
public sealed class MobileAdsRewardedUnit(MobileAdsManager manager) : MobileAdsUnit(manager)
{
    public const float AutoAdLoadPeriod = 60;

    private const float WaitOnFirstPage = 2;

    private readonly AdLoadRequestAvailabilityController requests = new();
    private Routine? loop;

    public override bool IsLoaded => Integration?.IsRewardedLoaded == true;

    /// <summary>The next one that comes by itself is so much later.</summary>
    public bool RequestLoad()
    {
        loop?.Stop();
        bool isStarted = Integration?.LoadRewarded() == true;
        loop = Manager.StartRoutine(KeepLoaded());
        return isStarted;
    }

    /// <summary>For a player who presses a button: not at every click.</summary>
    public bool TryRequestLoad() => requests.CanRequestLoad && RequestLoad();

    /// <summary>Nothing is loaded while the game still is.</summary>
    internal void LoadOnceMenuIsThere() => loop ??= Manager.StartRoutine(AwaitMenu());

    internal override void OnLoadStarted() => requests.OnLoadStarted();

    internal override void OnLoadEnded() => requests.IsLoading = false;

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
        yield return Wait.Seconds(WaitOnFirstPage);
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
