namespace Kelthorn.Progression;

/// <summary>Value that an upgrade improves, as shown in the upgrade window.</summary>
public enum StatsUpgradeType
{
    ShiftDamage = 0,
    Acid = 1,
    Acid2 = 2,
    Acid3 = 3,
    FlyFactor = 4,
    Aim = 5,
    BombRadius = 6,
    BombDamage = 7,
    BowForce = 8,
    SubArrows = 9,
    Electric1 = 10,
    TeslaDistance = 11,
    Fire1 = 12,
    FireSpreads = 13,
    FlagExpBonus = 14,
    IceSpreads = 15,
    LaserRadius = 16,
    Capacity1 = 17,
    Capacity2 = 18,
    Capacity3 = 19,
    Slots = 20,
    Shards = 21,
    ShardDamage = 22,
    ShieldValue = 23,
    ShieldIgnore = 24,
    Sword = 25,
    BaseDamage = 26,
    ArcDamage = 27,
    WindResist = 28,
    WindFactor = 29,
    Health = 30,

    /// <summary>Number of turns for which a status effect lasts.</summary>
    Turns = 31,
}
