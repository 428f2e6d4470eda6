using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Breaks after some hits; its <see cref="ObstacleDestroyLogic"/> counts them. Each hit is told to the other player's game.</summary>
public class DestroyableObstacle : BaseObstacle
{
    private ObstacleDestroyLogic destroyLogic = null!;

    /// <summary>It has just been destroyed, and nothing meets it any more.</summary>
    public bool IsBroken { get; private set; }

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    /// <summary>The last hit.</summary>
    protected DamageData LastHit { get; private set; }

    /// <summary>Whether a hit was the end of what it has met.</summary>
    public static bool HasBroken(Hit hit) => hit.Collider!.Object.Get<DestroyableObstacle>() is { IsBroken: true };

    /// <summary>Here only. Hits in this game go through <see cref="DamageReceiver"/>.</summary>
    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        LastHit = data;
        if (destroyLogic.TakeDamage(data.Source))
        {
            IsBroken = true;
            foreach (var collider in Object.GetAll<Collider>()) collider.Enabled = false;         // the frame may have steps left
            OnBroken();
        }
        else
        {
            Get<VisualReactor>()?.React(data.Source);
            OnDamaged();
        }
        return damage.Base;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        destroyLogic = Get<ObstacleDestroyLogic>()!;
    }

    /// <summary>It has taken all that it can take. What has stuck in it falls. Its spot is free at once: the other player's game may tell of the next one in the same frame.</summary>
    protected virtual void OnBroken()
    {
        LeaveSpot();
        foreach (var arrow in Object.GetAllInChildren<ArrowView>().ToArray()) arrow.Fall(default);
        Object.Destroy();
    }

    /// <summary>It was hit and holds.</summary>
    protected virtual void OnDamaged() { }
}
