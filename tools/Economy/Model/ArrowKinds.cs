/*
 * Holds the balance table for arrow types, and looks up a row by its arrowhead. The rows are only
 * inputs: ArrowKind turns them into damage and special values for a given level.
 */
namespace Kelthorn.Tools.Economy.Model;

/// <summary>Balance values for all arrow types.</summary>
internal static class ArrowKinds
{
    /// <summary>
    /// Factors scale arrow and bow damage together, before the bow's part is subtracted. With 20
    /// arrow and 80 bow damage, 1.1 gives 110 - 80 = 30, while 0.62 gives 62 - 80, which
    /// ArrowKind.Damage raises to 1. This field must stay above Heads, because static initialisers
    /// run in textual order and Heads reads it.
    /// </summary>
    public static readonly ArrowKind[] All =
    [
        new(ArrowheadType.Empty, QuiverSlotType.Normal, 1, ResourceType.Feather),
        new(ArrowheadType.Shard, QuiverSlotType.Normal, 1.1f, ResourceType.Thorn, ("Shards", 5, 8), ("DmgMultiply", 2, 2.8f)),
        new(ArrowheadType.Fire, QuiverSlotType.Normal, 1, ResourceType.Ember, ("Spreads", 8, 12), ("PostDur", 3, 3), ("PostDamageRate", 2.1f, 2.1f)),
        new(ArrowheadType.Ice, QuiverSlotType.Normal, 1.1f, ResourceType.IceShard, ("Spreads", 8, 12), ("PostDur", 1, 2.9f)),
        new(ArrowheadType.Cluster, QuiverSlotType.Normal, 0.62f, ResourceType.Seed, ("SubArrows", 3, 3), ("WindFactor", 0, 0.7f)),
        new(ArrowheadType.Bomb, QuiverSlotType.Normal, 1, ResourceType.BlackPowder, ("Radius", 1.4f, 2), ("DamageRate", 0.6f, 0.6f)),
        new(ArrowheadType.Sword, QuiverSlotType.Rare, 1.25f, ResourceType.Whetstone),
        new(ArrowheadType.Arc, QuiverSlotType.Rare, 1, ResourceType.MoonSilver, ("DamageInc", 10, 33)),
        new(ArrowheadType.Tesla, QuiverSlotType.Rare, 0.95f, ResourceType.CopperCoil, ("Distance", 1, 1.6f), ("PostDur", 1, 2.9f)),
        new(ArrowheadType.Acid, QuiverSlotType.Rare, 1.6f, ResourceType.SourSap,
            ("AcidClotsCount", 3, 6), ("PostEffectDuration", 2, 2), ("PostEffectDamage", 10, 33)),
        new(ArrowheadType.Dispel, QuiverSlotType.Rare, 1.45f, ResourceType.WhiteSalt),
        new(ArrowheadType.Laser, QuiverSlotType.Epic, 1.28f, ResourceType.Lens, ("Radius", 1.2f, 2)),
        new(ArrowheadType.Vampire, QuiverSlotType.Epic, 1.85f, ResourceType.BatWing, ("Ratio", 0.25f, 0.25f)),
        new(ArrowheadType.Ghost, QuiverSlotType.Epic, 1.55f, ResourceType.Veil, ("Loss", 0.2f, 0.2f)),
    ];

    /// <summary>The arrowheads of all arrow types, in enum order.</summary>
    public static readonly ArrowheadType[] Heads = [.. All.Select(a => a.Head).Order()];

    /// <summary>
    /// Scans the table and throws InvalidOperationException if no row has this arrowhead. If two
    /// rows shared one, the first would win.
    /// </summary>
    public static ArrowKind Of(ArrowheadType head) => All.First(a => a.Head == head);
}
