using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>What nearly all obstacles have in common.</summary>
public abstract class BaseObstacle : Script, IObstacle
{
    public uint Id { get; set; }

    public abstract BitMask AcceptedDamageKinds { get; }

    public abstract bool DestroysArrow { get; }

    public abstract bool StopsArrow { get; }

    public abstract HitSurfaceType Surface { get; }

    public virtual HitTargetType? TargetType => null;

    Transform IObstacle.Transform => Transform;

    public virtual IObstacleDamageReceiver DamageReceiver => this;

    public abstract float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect);

    public abstract void OnArrowHit(ArrowController arrow);

    /// <summary>Whether lines pass through it for a while.</summary>
    public abstract void SetIgnoreRaycast(bool on);
}
