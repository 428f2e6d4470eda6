using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>
/// An obstacle that can be destroyed by hits. Its <see cref="ObstacleDestroyLogic"/> tracks the remaining health. Each hit is reported to
/// the opponent's client.
/// </summary>
public class DestroyableObstacle : BaseObstacle
{
    private ObstacleDestroyLogic destroyLogic = null!;

    /// <summary>
    /// Whether the obstacle has been destroyed. Nothing can hit it any more, but its object exists until the end of the frame.
    /// </summary>
    public bool IsBroken { get; private set; }

    public override IObstacleDamageReceiver DamageReceiver => new DamageRelay(this);

    protected DamageData LastHit { get; private set; }

    /// <summary>Returns whether a hit has just destroyed a <see cref="DestroyableObstacle"/>.</summary>
    public static bool HasBroken(Hit hit) => hit.Collider!.Object.Get<DestroyableObstacle>() is { IsBroken: true };

    /// <summary>
    /// Applies a hit on this client only. Use <see cref="DamageReceiver"/> to report it to the opponent's client as well.
    /// </summary>
    public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        LastHit = data;
        if (destroyLogic.TakeDamage(data.Source))
        {
            IsBroken = true;
            // The object remains until the end of the frame, which may include more fixed steps.
            foreach (var collider in Object.GetAll<Collider>()) collider.Enabled = false;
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

    /// <summary>
    /// Called when a hit destroys the obstacle. Drops any arrows stuck in it. Frees its spot immediately, because the opponent's client may
    /// report the next obstacle in the same frame.
    /// </summary>
    protected virtual void OnBroken()
    {
        LeaveSpot();
        foreach (var arrow in Object.GetAllInChildren<ArrowView>().ToArray()) arrow.Fall(default);
        Object.Destroy();
    }

    /// <summary>Called when the obstacle survives a hit.</summary>
    protected virtual void OnDamaged() { }
}
