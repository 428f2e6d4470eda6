namespace Kelthorn.Arrows;

/// <summary>Stored as a number: never change one.</summary>
public enum ArrowheadType
{
    /// <summary>The plain arrow.</summary>
    Empty = 0,
    Fire = 1,
    Cluster = 2,
    Bomb = 3,
    Ice = 4,
    Tesla = 5,
    Arc = 6,
    Sword = 7,
    Laser = 8,
    Shard = 9,
    Acid = 10,
    Vampire = 11,
    Dispel = 12,
    Ghost = 13,

    /// <summary>No arrow.</summary>
    None = 10000,
}
