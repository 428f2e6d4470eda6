using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;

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
        string name = target.Transform.Object.Name;
        if (hitLayer == GameLayers.BirdAndRT || hitLayer == GameLayers.Obstacle || hitLayer == GameLayers.Shield)
        {
            return target is MediatorDamageReceiver obstacle
                ? obstacle.Owner.TargetType
                : Unknown($"All obstacles should have DamageReceivers of type MediatorDamageReceiver but gameObject {name} is not.");
        }
        if (hitLayer != GameLayers.HitBox) return Unknown($"Unknown hitLayer {hitLayer}");
        return target is PartDamageReceiver ? HitTargetType.Archer : Unknown($"{name} is no part of an archer's body.");
    }

    private static HitTargetType? Unknown(string problem)
    {
        GameLogger.LogError(problem, LogChannel.ArcheryGameplay);
        return null;
    }
}
