using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>Parameters of an arrow at one level.</summary>
/// <param name="ArrowDamage">Damage of the arrow, which is added to the bow's damage.</param>
/// <param name="Strength">How much this level adds to the player's strength.</param>
/// <param name="AeroShift">Resistance to gravity and wind.</param>
/// <param name="Other">Parameters specific to the type of arrow, such as <see cref="Arrows.Fire"/>.</param>
public sealed record ArrowheadParams(float ArrowDamage, int Strength, Aero AeroShift, object Other)
{
    /// <summary>Returns the type of <see cref="Other"/> for a type of arrow, or null if the arrow is unknown.</summary>
    public static Type? GetOtherType(ArrowheadType type) => type switch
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
