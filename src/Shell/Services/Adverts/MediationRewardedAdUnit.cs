using System.Collections;
using Kelthorn.Engine;

namespace Kelthorn.Services;

/// <summary>The reward and the close can come in either order.</summary>
internal sealed class MediationRewardedAdUnit(Component host, IMediationService service) : MediationAdUnit(host, service, AdType.Reward)
{
    /// <summary>Real seconds after the close in which the reward still counts.</summary>
    private const double WaitRewardedAfterCloseTimeout = 0.1;

    private bool isRewarded, isSettling;

    public override void Subscribe(IAdMediationListener listener)
    {
        base.Subscribe(listener);
        Service.Rewarded += () => isRewarded = true;
    }

    /// <summary>Not before it is clear whether the last one paid.</summary>
    public override bool Show(AdPlacement placement)
    {
        if (isSettling || !base.Show(placement)) return false;
        isRewarded = false;
        return true;
    }

    protected override void ReportClosed(string adNetwork)
    {
        isSettling = true;
        Host.StartRoutine(Settle(adNetwork));
    }

    private IEnumerator Settle(string adNetwork)
    {
        for (double end = Time.UnscaledNow + WaitRewardedAfterCloseTimeout; !isRewarded && Time.UnscaledNow < end;) yield return null;
        isSettling = false;
        if (isRewarded) Listener.OnClosedRewarded(AdType.Reward, Placement, adNetwork);
        else base.ReportClosed(adNetwork);
    }
}
