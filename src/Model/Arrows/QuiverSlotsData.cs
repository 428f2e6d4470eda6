namespace Kelthorn.Arrows;

/// <summary>A slot in the player's quiver.</summary>
/// <param name="ArrowType">Type of arrow in the slot. Not used for random slots.</param>
/// <param name="SlotType">Rarity of the arrow, or Random for a slot filled with a random arrow type for each battle.</param>
public readonly record struct QuiverSlotsData(ArrowheadType ArrowType, QuiverSlotType SlotType);
