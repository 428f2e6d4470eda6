namespace Kelthorn.Battle;

/// <summary>What a body does in more than one way.</summary>
public enum HitKind
{
    FireDmg = 0,
    IceDmg = 1,
    TeslaDmg = 2,
    LaserDmg = 3,
    BirdDmg = 4,
    LegDmg = 5,
    StomDmg = 6,
    ChestDmg = 7,
    HeadDmg = 8,
    DefDmg = 9,
    ShieldDmg = 10,
    LegDeath = 11,
    StomDeath = 12,
    ChestDeath = 13,
    HeadDeath = 14,
    WinMove = 15,
}
