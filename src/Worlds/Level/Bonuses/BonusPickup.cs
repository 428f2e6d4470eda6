using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;

namespace Kelthorn.Level;

/// <summary>Belongs to whoever hits it first, with whatever arrow. The arrow flies on.</summary>
public abstract class BonusPickup : BaseObstacle
{
    protected bool IsTaken { get; private set; }

    public sealed override HitSurfaceType Surface => HitSurfaceType.Soft;

    public sealed override IObstacleDamageReceiver DamageReceiver => new Relay(this);

    /// <summary>Here only. Hits in this game go through <see cref="DamageReceiver"/>.</summary>
    public sealed override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (arrow is not null) OnArrowHit(arrow);
        return damage.Base;
    }

    /// <inheritdoc cref="TakeDamage"/>
    public sealed override void OnArrowHit(ArrowController arrow)
    {
        if (IsTaken) return;
        if (!RoundController.I.IsEnded) GiveTo(arrow.Owner);
        Remove();
    }

    /// <summary>At once: in this very frame the arrow may move on, the next turn begin or another prize come.</summary>
    public void Remove()
    {
        IsTaken = true;
        LeaveSpot();
        Object.SetActive(false);
        Object.Destroy();
    }

    protected abstract void GiveTo(Archer winner);

    /// <summary>Takes the hits of this game and tells the other one.</summary>
    private sealed class Relay(BonusPickup prize) : IObstacleDamageReceiver
    {
        public float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
        {
            if (arrow is not null) OnArrowHit(arrow);
            return damage.Base;
        }

        public void OnArrowHit(ArrowController arrow)
        {
            if (prize.IsTaken) return;
            MsgRouter.Send(MsgCodeName.OnTouchObstacle, new OnTouchObstacleData(prize.Id, arrow.Id));       // before what follows from it
            prize.OnArrowHit(arrow);
        }
    }
}
