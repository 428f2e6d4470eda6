namespace Kelthorn.Arrows;

/// <summary>What a place of the quiver takes, and how rare an arrow is. Stored as a number: never change one.</summary>
public enum QuiverSlotType
{
    Locked = -1,
    Random = 0,
    Normal = 1,
    Rare = 2,
    Epic = 3,
}
