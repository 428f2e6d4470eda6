namespace Kelthorn.Progression;

/// <summary>Type of quest. Saves and settings contain the names of these values, so existing names must never change.</summary>
public enum QuestType
{
    Headshots = 0,
    AnyDamage = 1,
    EmptyDamage = 2,
    ClusterDamage = 3,
    LaserDamage = 4,
    SwordDamage = 5,
    ShardDamage = 6,
    FireDamage = 7,
    IceDamage = 8,
    TeslaDamage = 9,
    BombDamage = 10,
    ArcDamage = 11,
    EmptyShot = 12,
    ClusterShot = 13,
    LaserShot = 14,
    SwordShot = 15,
    ShardShot = 16,
    FireShot = 17,
    IceShot = 18,
    TeslaShot = 19,
    BombShot = 20,
    ArcShot = 21,
    WatchAds = 22,
    None = 9999,
}
