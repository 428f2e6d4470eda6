using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Level;

/// <summary>
/// Base class for bonuses that float between the archers. The first archer to hit a bonus wins it. Any type of arrow can hit a bonus, and
/// the arrow flies on.
/// </summary>
public abstract class BonusPickup : BaseObstacle
{
    protected bool IsRemoved { get; private set; }

    public sealed override HitSurfaceType Surface => HitSurfaceType.Soft;

    public sealed override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>
    /// Applies a hit on this client only. Hits detected by this client go through <see cref="DamageReceiver"/>, which also notifies the
    /// opponent's client.
    /// </summary>
    public sealed override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (arrow is not null) OnArrowHit(arrow);
        return damage.Base;
    }

    /// <summary>
    /// Gives the bonus to the archer who shot the arrow and removes it, on this client only. Hits detected by this client go through
    /// <see cref="DamageReceiver"/>, which also notifies the opponent's client.
    /// </summary>
    public sealed override void OnArrowHit(ArrowController arrow)
    {
        if (IsRemoved) return;
        if (!RoundController.I.IsEnded) GiveTo(arrow.Owner);
        Remove();
    }

    /// <summary>
    /// Removes the bonus immediately rather than at the end of the frame. Otherwise, it could be hit again or still be there when the next
    /// turn begins or the next bonus appears.
    /// </summary>
    public void Remove()
    {
        IsRemoved = true;
        LeaveSpot();
        Object.SetActive(false);
        Object.Destroy();
    }

    protected abstract void GiveTo(Archer winner);

    /// <summary>Applies the hits detected by this client and reports them to the opponent's client.</summary>
    private sealed class Relay(BonusPickup pickup) : IObstacleDamageReceiver
    {
        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
        {
            if (arrow is not null) OnArrowHit(arrow);
            return damage.Base;
        }

        public void OnArrowHit(ArrowController arrow)
        {
            if (pickup.IsRemoved) return;
            // The opponent's client has to receive this message before any messages about the consequences of the hit.
            MsgRouter.Send(MsgCodeName.OnTouchObstacle, new OnTouchObstacleData(pickup.Id, arrow.Id));
            pickup.OnArrowHit(arrow);
        }
    }
}
