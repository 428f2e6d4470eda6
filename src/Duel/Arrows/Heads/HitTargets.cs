using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>What kinds of things arrows tell apart.</summary>
public static class HitTargets
{
    extension(ArrowheadParams)
    {
        /// <summary>Whether what an arrow has hit is in the list: targets that it passes or drains.</summary>
        public static bool IsTargetTypeAllowed(int hitLayer, IDamageReceiver target, IReadOnlyList<HitTargetType> allowed) =>
            TargetTypeOf(hitLayer, target) is { } type && allowed.Contains(type);
    }

    private static HitTargetType? TargetTypeOf(int hitLayer, IDamageReceiver target)
    {
        if (hitLayer == GameLayers.Geometry) return HitTargetType.Background;
        if (hitLayer == GameLayers.HitBox) return target is DollDamageReceiver ? null : HitTargetType.Archer;
        return target is MediatorDamageReceiver thing ? thing.Owner.TargetType : null;
    }
}
