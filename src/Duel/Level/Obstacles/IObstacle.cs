using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Something that arrows can hit. Defines how arrows react to it and which object takes the damage.</summary>
public interface IObstacle : IObstacleDamageReceiver, INetworkIdentified
{
    /// <summary>Mask of the <see cref="Battle.DamageKind"/> values that affect the obstacle. Hits of other kinds are ignored.</summary>
    BitMask AcceptedDamageKinds { get; }

    bool DestroysArrow { get; }

    bool StopsArrow { get; }

    HitSurfaceType Surface { get; }

    /// <summary>
    /// Type that determines whether ghost arrows pass through the obstacle and whether vampire arrows restore health when they hit it. Null
    /// if neither applies.
    /// </summary>
    HitTargetType? TargetType => null;

    Transform Transform { get; }

    IObstacleDamageReceiver DamageReceiver { get; }
}
