using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Base class for hit boxes. Must be on the same object as the collider.</summary>
public abstract class DamageReceiver : Component, IDamageReceiver, INetworkIdentified, IDebugLogger
{
    public uint Id { get; set; }

    uint IDamageReceiver.ReceiverId => Id;

    public virtual bool DestroysArrow => false;

    public virtual bool StopsArrow => true;

    public virtual HitSurfaceType Surface => HitSurfaceType.Resistant;

    public virtual uint OwnerId => throw new NotSupportedException($"{Object.Path} doesn't belong to an obstacle.");

    Transform IDamageReceiver.Transform => Target;

    /// <summary>The kinds of damage that affect this hit box, one bit per <see cref="DamageKind"/>. All other hits are ignored.</summary>
    protected virtual BitMask AcceptedKinds => new(true);

    /// <summary>Transform of the hit object, which arrows read through <see cref="IDamageReceiver.Transform"/>.</summary>
    protected virtual Transform Target => Transform;

    public float TakeHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect)
    {
        if (!AcceptedKinds.ContainsFlag((int)data.Source)) return 0;
        this.LogDebug($"Hit from {data.Source}");
        return ApplyHit(amount, data, arrow, effect);
    }

    public virtual void OnArrowHit(ArrowController arrow) { }

    protected abstract float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect);

    protected override void OnEnabled() => DamageReceiverController.I.Register(this);

    protected override void OnDestroyed()
    {
        if (DamageReceiverController.Exists) DamageReceiverController.I.Unregister(Id);
    }
}
