using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <param name="Strength">The level's part of the player's strength.</param>
/// <param name="Other">What only this kind of arrow has: <see cref="Arrows.Fire"/> and so on.</param>
public sealed record ArrowheadParams(float ArrowDamage, int Strength, Aero AeroShift, object Other)
{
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
}
