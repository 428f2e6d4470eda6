using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>Loads and shows rewarded adverts. The service may report the reward before the advert closes or shortly afterwards.</summary>
internal sealed class MediationRewardedAdUnit(Component host, IMediationService service) : MediationAdUnit(host, service, AdType.Reward)
{
    /// <summary>How long to wait for the reward after the advert has closed, in seconds of real time.</summary>
    private const double WaitRewardedAfterCloseTimeout = 0.1;

    private bool isRewarded;

    /// <summary>Whether an advert has closed, but the service may still report its reward.</summary>
    private bool isRewardPending;

    public override void Subscribe(IAdMediationListener listener)
    {
        base.Subscribe(listener);
        Service.Rewarded += () => isRewarded = true;
    }

    /// <summary>
    /// Shows an advert. Returns false if none can be shown, or if the service may still report the previous advert's reward.
    /// </summary>
    public override bool Show(AdPlacement placement)
    {
        if (isRewardPending || !base.Show(placement)) return false;
        isRewarded = false;
        return true;
    }

    protected override void ReportClosed(string adNetwork)
    {
        isRewardPending = true;
        Host.StartRoutine(WaitForReward(adNetwork));
    }

    private IEnumerator WaitForReward(string adNetwork)
    {
        for (double end = Time.UnscaledNow + WaitRewardedAfterCloseTimeout; !isRewarded && Time.UnscaledNow < end;) yield return null;
        isRewardPending = false;
        if (isRewarded) Listener.OnClosedRewarded(AdType.Reward, Placement, adNetwork);
        else base.ReportClosed(adNetwork);
    }
}
