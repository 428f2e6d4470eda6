namespace Kelthorn.Arrows;

/// <summary>Stored as a number: never change one. Where players know an arrow by another name, that stands beside it.</summary>
public enum ArrowheadType
{
    /// <summary>The plain arrow.</summary>
    Empty = 0,
    Fire = 1,
    Cluster = 2, // Split
    Bomb = 3,
    Ice = 4,
    Tesla = 5, // Spark
    Arc = 6, // Moon
    Sword = 7,
    Laser = 8, // Beam
    Shard = 9, // Thorn
    Acid = 10,
    Vampire = 11, // Bat
    Dispel = 12, // Mirror
    Ghost = 13,

    /// <summary>No arrow.</summary>
    None = 10000,
}
