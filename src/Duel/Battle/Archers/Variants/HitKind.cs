namespace Kelthorn.Battle;

/// <summary>Animations that can have several variants: hit reactions, deaths and the winner's cheer.</summary>
public enum HitKind
{
    FireDmg = 0,
    IceDmg = 1,
    TeslaDmg = 2,
    LaserDmg = 3,
    BirdDmg = 4,
    LegDmg = 5,

    /// <summary>Reaction to a hit in the stomach.</summary>
    StomDmg = 6,
    ChestDmg = 7,
    HeadDmg = 8,

    /// <summary>Default hit reaction, used when there is no more specific one.</summary>
    DefDmg = 9,
    ShieldDmg = 10,
    LegDeath = 11,

    /// <summary>Death after a hit in the stomach.</summary>
    StomDeath = 12,
    ChestDeath = 13,
    HeadDeath = 14,
    WinMove = 15,
}
