using Kelthorn.App;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <param name="Strength">The level's part of the player's strength.</param>
/// <param name="Other">What only this kind of arrow has: <see cref="Arrows.Fire"/> and so on.</param>
public sealed record ArrowheadParams(float ArrowDamage, int Strength, Aero AeroShift, object Other)
{
    /// <summary>Whether what an arrow has hit is in the list: targets that it passes or drains.</summary>
    public static bool IsTargetTypeAllowed(int hitLayer, IDamageReceiver target, IReadOnlyList<HitTargetType> allowed) =>
        TargetTypeOf(hitLayer, target) is { } type && allowed.Contains(type);

    /// <summary>The record of a kind's own numbers; nothing for an unknown kind.</summary>
    public static Type? KindOf(ArrowheadType type) => type switch
    {
        ArrowheadType.Empty => typeof(Empty),
        ArrowheadType.Fire => typeof(Fire),
        ArrowheadType.Cluster => typeof(Cluster),
        ArrowheadType.Bomb => typeof(Bomb),
        ArrowheadType.Ice => typeof(Ice),
        ArrowheadType.Tesla => typeof(Tesla),
        ArrowheadType.Arc => typeof(Arc),
        ArrowheadType.Sword => typeof(Sword),
        ArrowheadType.Laser => typeof(Laser),
        ArrowheadType.Shard => typeof(Shard),
        ArrowheadType.Acid => typeof(Acid),
        ArrowheadType.Vampire => typeof(Vampire),
        ArrowheadType.Dispel => typeof(Dispel),
        ArrowheadType.Ghost => typeof(Ghost),
        _ => null,
    };

    private static HitTargetType? TargetTypeOf(int hitLayer, IDamageReceiver target)
    {
        if (hitLayer == GameLayers.Geometry) return HitTargetType.Background;
        string name = target.Transform.Object.Name;
        if (hitLayer == GameLayers.BirdAndRT || hitLayer == GameLayers.Obstacle || hitLayer == GameLayers.Shield)
        {
            return target is MediatorDamageReceiver obstacle
                ? obstacle.Owner.TargetType ?? Unknown($"Unknown target type for object {name}")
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
