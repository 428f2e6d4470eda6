namespace Kelthorn.Arrows;

/// <summary>A slot in the player's quiver.</summary>
/// <param name="ArrowType">The arrow in the slot.</param>
/// <param name="SlotType">The arrow's rarity, or Random for a slot that holds a different arrow in each battle.</param>
public readonly record struct QuiverSlotsData(ArrowheadType ArrowType, QuiverSlotType SlotType);
