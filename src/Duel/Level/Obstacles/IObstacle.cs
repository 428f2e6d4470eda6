using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Something in the way of an arrow: how the arrow takes it, and who takes its damage.</summary>
public interface IObstacle : IObstacleDamageReceiver, INetworkIdentified
{
    /// <summary>By <see cref="Battle.DamageKind"/>; others pass without a trace.</summary>
    BitMask AcceptedDamageKinds { get; }

    bool DestroysArrow { get; }

    bool StopsArrow { get; }

    HitSurfaceType Surface { get; }

    /// <summary>What arrows take it for that pass some things or drain them; nothing for what they never do that with.</summary>
    HitTargetType? TargetType => null;

    Transform Transform { get; }

    IObstacleDamageReceiver DamageReceiver { get; }
}
