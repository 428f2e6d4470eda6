namespace Kelthorn.Arrows;

/// <summary>Types of quiver slots, which are also the rarities of arrows. Stored as numbers, so never change a value.</summary>
public enum QuiverSlotType
{
    Locked = -1,

    /// <summary>A slot that holds a different arrow in each battle.</summary>
    Random = 0,
    Normal = 1,
    Rare = 2,
    Epic = 3,
}
