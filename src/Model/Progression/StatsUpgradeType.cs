namespace Kelthorn.Progression;

/// <summary>Stat that an upgrade improves, as shown on the upgrade page.</summary>
public enum StatsUpgradeType
{
    /// <summary>Arrow damage, excluding bow damage.</summary>
    ShiftDamage = 0,

    /// <summary>Number of acid drops that splash off when an acid arrow hits.</summary>
    Acid = 1,

    /// <summary>Maximum flight time of the acid drops, in seconds.</summary>
    Acid2 = 2,

    /// <summary>Damage that each acid drop deals to a bird.</summary>
    Acid3 = 3,

    /// <summary>An arrow's resistance to gravity.</summary>
    FlyFactor = 4,

    Aim = 5,
    BombRadius = 6,
    BombDamage = 7,
    BowForce = 8,

    /// <summary>Number of arrows that a cluster arrow splits into.</summary>
    SubArrows = 9,

    /// <summary>Not used by any arrow. Always 0.</summary>
    Electric1 = 10,

    TeslaDistance = 11,

    /// <summary>Total fire damage over all turns, as a multiple of the arrow's damage.</summary>
    Fire1 = 12,

    FireSpreads = 13,
    FlagExpBonus = 14,
    IceSpreads = 15,
    LaserRadius = 16,

    /// <summary>Number of arrows that a normal quiver slot holds.</summary>
    Capacity1 = 17,

    /// <summary>Number of arrows that a rare quiver slot holds.</summary>
    Capacity2 = 18,

    /// <summary>Number of arrows that an epic quiver slot holds.</summary>
    Capacity3 = 19,

    /// <summary>Number of slots in the quiver.</summary>
    Slots = 20,

    Shards = 21,
    ShardDamage = 22,
    ShieldValue = 23,
    ShieldIgnore = 24,

    /// <summary>A sword arrow's resistance to tailwind.</summary>
    Sword = 25,

    BaseDamage = 26,
    ArcDamage = 27,

    /// <summary>An arrow's resistance to tailwind.</summary>
    WindResist = 28,

    /// <summary>An arrow's resistance to headwind.</summary>
    WindFactor = 29,

    Health = 30,

    /// <summary>Number of turns for which a status effect lasts.</summary>
    Turns = 31,
}
