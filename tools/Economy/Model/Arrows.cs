/*
 * Lists arrow types with their slot, damage factor, upgrade card and level-dependent values, and
 * finds an entry by its arrowhead.
 */
namespace Kelthorn.Tools.Economy.Model;

internal static class Arrows
{
    /// <summary>
    /// Each pair of numbers gives the values at the first and the maximum level, and equal numbers
    /// keep a value constant. Names are looked up within one arrow, so Bomb and Laser can both have
    /// a Radius with different ranges. Asking an arrow for a name it lacks throws.
    /// </summary>
    public static readonly ArrowKind[] All =
    [
        new(Arrowhead.Empty, SlotKind.Normal, 1, Resource.Feather),
        new(Arrowhead.Shard, SlotKind.Normal, 1.1f, Resource.Thorn, ("Shards", 5, 8), ("DmgMultiply", 2, 2.8f)),
        new(Arrowhead.Fire, SlotKind.Normal, 1, Resource.Ember, ("Spreads", 8, 12), ("PostDur", 3, 3), ("PostDamageRate", 2.1f, 2.1f)),
        new(Arrowhead.Ice, SlotKind.Normal, 1.1f, Resource.IceShard, ("Spreads", 8, 12), ("PostDur", 1, 2)),
        new(Arrowhead.Cluster, SlotKind.Normal, 0.62f, Resource.Seed, ("SubArrows", 3, 3)),
        new(Arrowhead.Bomb, SlotKind.Normal, 1, Resource.BlackPowder, ("Radius", 1.4f, 2), ("DamageRate", 0.6f, 0.6f)),
        new(Arrowhead.Sword, SlotKind.Rare, 1.25f, Resource.Whetstone),
        new(Arrowhead.Arc, SlotKind.Rare, 1, Resource.MoonSilver, ("DamageInc", 10, 33)),
        new(Arrowhead.Tesla, SlotKind.Rare, 0.95f, Resource.CopperCoil, ("Distance", 1, 1.6f), ("PostDur", 1, 2)),
        new(Arrowhead.Acid, SlotKind.Rare, 1.6f, Resource.SourSap,
            ("AcidClotsCount", 3, 6), ("PostEffectDuration", 2, 2), ("PostEffectDamage", 10, 33)),
        new(Arrowhead.Dispel, SlotKind.Rare, 1.45f, Resource.WhiteSalt),
        new(Arrowhead.Laser, SlotKind.Epic, 1.28f, Resource.Lens, ("Radius", 1.2f, 2)),
        new(Arrowhead.Vampire, SlotKind.Epic, 1.85f, Resource.BatWing, ("Ratio", 0.25f, 0.25f)),
        new(Arrowhead.Ghost, SlotKind.Epic, 1.55f, Resource.Veil, ("Loss", 0.2f, 0.2f)),
    ];

    /// <summary>
    /// Every arrowhead passed in needs a row above, since First throws when nothing matches.
    /// </summary>
    public static ArrowKind Of(Arrowhead head) => All.First(a => a.Head == head);
}
