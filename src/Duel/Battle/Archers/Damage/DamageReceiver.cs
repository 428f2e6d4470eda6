using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A hit box. It belongs on the object of its collider.</summary>
public abstract class DamageReceiver : Component, IDamageReceiver, INetworkIdentified, IDebugLogger
{
    public uint Id { get; set; }

    uint IDamageReceiver.ReceiverId => Id;

    public virtual bool DestroysArrow => false;

    public virtual bool StopsArrow => true;

    public virtual HitSurfaceType Surface => HitSurfaceType.Resistant;

    public virtual uint OwnerId => throw new NotSupportedException($"{Object.Path} belongs to no obstacle.");

    Transform IDamageReceiver.Transform => Target;

    /// <summary>By <see cref="DamageKind"/>; hits of other kinds do nothing.</summary>
    protected virtual BitMask AcceptedKinds => new(true);

    /// <summary>What an arrow that sticks in it belongs to.</summary>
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
