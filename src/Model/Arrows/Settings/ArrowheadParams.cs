using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>Parameters of an arrow type at one upgrade level.</summary>
/// <param name="ArrowDamage">Arrow damage, added to the bow damage.</param>
/// <param name="Strength">Contribution of the arrow to the player's strength score at this level.</param>
/// <param name="AeroShift">Resistance to gravity and wind.</param>
/// <param name="Other">Parameters specific to the arrow type, such as <see cref="Arrows.Fire"/>.</param>
public sealed record ArrowheadParams(float ArrowDamage, int Strength, Aero AeroShift, object Other)
{
    /// <summary>
    /// Returns the record type that <see cref="Other"/> has for the given arrow type, or null if the arrow type is unknown.
    /// </summary>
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
