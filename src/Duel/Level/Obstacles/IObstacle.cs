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
    /// Target type for ghost arrows, which fly through some types, and for vampire arrows, which gain health from some. Null if the
    /// obstacle is none of these types.
    /// </summary>
    HitTargetType? TargetType => null;

    Transform Transform { get; }

    IObstacleDamageReceiver DamageReceiver { get; }
}
