using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>Determines which type of target an arrow has hit.</summary>
public static class HitTargets
{
    extension(ArrowheadParams)
    {
        /// <summary>Returns whether a target belongs to one of the allowed types.</summary>
        /// <param name="hitLayer">Collision layer of the collider that was hit.</param>
        /// <param name="target">The target that was hit.</param>
        /// <param name="allowed">The allowed target types.</param>
        public static bool IsTargetTypeAllowed(int hitLayer, IDamageReceiver target, IReadOnlyList<HitTargetType> allowed) =>
            GetTargetType(hitLayer, target) is { } type && allowed.Contains(type);
    }

    /// <summary>Returns the type of a target, or null if it doesn't belong to any type.</summary>
    private static HitTargetType? GetTargetType(int hitLayer, IDamageReceiver target)
    {
        if (hitLayer == GameLayers.Geometry) return HitTargetType.Background;
        if (hitLayer == GameLayers.HitBox) return target is DollDamageReceiver ? null : HitTargetType.Archer;
        return target is MediatorDamageReceiver obstacle ? obstacle.Owner.TargetType : null;
    }
}
