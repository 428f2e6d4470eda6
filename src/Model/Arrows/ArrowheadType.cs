namespace Kelthorn.Arrows;

/// <summary>Arrow types. Saved as numbers, so existing values must never change.</summary>
public enum ArrowheadType
{
    /// <summary>The plain arrow, which has no special effect.</summary>
    Empty = 0,
    Fire = 1,

    /// <summary>Splits into several plain arrows in flight. Players know it as the split arrow.</summary>
    Cluster = 2,
    Bomb = 3,
    Ice = 4,

    /// <summary>Strikes a nearby archer with lightning. Players know it as the spark arrow.</summary>
    Tesla = 5,

    /// <summary>Does more damage the higher the archer aims. Players know it as the moon arrow.</summary>
    Arc = 6,
    Sword = 7,

    /// <summary>Calls down two laser beams where it lands. Players know it as the beam arrow.</summary>
    Laser = 8,

    /// <summary>Bursts into needles on most targets. Players know it as the thorn arrow.</summary>
    Shard = 9,
    Acid = 10,

    /// <summary>Restores health to the shooter if it hits an archer. Players know it as the bat arrow.</summary>
    Vampire = 11,

    /// <summary>Transfers the shooter's status effects to the archer it hits. Players know it as the mirror arrow.</summary>
    Dispel = 12,

    /// <summary>Flies through some types of targets, but loses part of its damage each time.</summary>
    Ghost = 13,

    None = 10000,
}
