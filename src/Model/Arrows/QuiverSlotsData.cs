namespace Kelthorn.Arrows;

/// <summary>A place in the player's quiver.</summary>
/// <param name="SlotType">The rarity of its arrow, or Random for a place that gets another arrow in each battle.</param>
public readonly record struct QuiverSlotsData(ArrowheadType ArrowType, QuiverSlotType SlotType);
