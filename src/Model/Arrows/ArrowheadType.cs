namespace Kelthorn.Arrows;

/// <summary>Types of arrows. Stored as numbers, so never change a value.</summary>
public enum ArrowheadType
{
    /// <summary>The plain arrow.</summary>
    Empty = 0,
    Fire = 1,

    /// <summary>Called the split arrow in the game's texts.</summary>
    Cluster = 2,
    Bomb = 3,
    Ice = 4,

    /// <summary>Called the spark arrow in the game's texts.</summary>
    Tesla = 5,

    /// <summary>Called the moon arrow in the game's texts.</summary>
    Arc = 6,
    Sword = 7,

    /// <summary>Called the beam arrow in the game's texts.</summary>
    Laser = 8,

    /// <summary>Called the thorn arrow in the game's texts.</summary>
    Shard = 9,
    Acid = 10,

    /// <summary>Called the bat arrow in the game's texts.</summary>
    Vampire = 11,

    /// <summary>Called the mirror arrow in the game's texts.</summary>
    Dispel = 12,
    Ghost = 13,

    None = 10000,
}
