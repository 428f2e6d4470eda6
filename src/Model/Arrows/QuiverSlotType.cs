namespace Kelthorn.Arrows;

/// <summary>Types of quiver slots, also used as arrow rarities. Saved as numbers, so existing values must never change.</summary>
public enum QuiverSlotType
{
    Locked = -1,

    /// <summary>A slot filled with a random arrow type for each battle.</summary>
    Random = 0,
    Normal = 1,
    Rare = 2,
    Epic = 3,
}
