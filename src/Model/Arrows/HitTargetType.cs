namespace Kelthorn.Arrows;

/// <summary>Types of targets that an arrow can hit. Used in the settings of vampire and ghost arrows.</summary>
public enum HitTargetType
{
    /// <summary>Ground and walls.</summary>
    Background = 0,
    GameplayAreaBorder = 1,
    HighFlyingBird = 2,
    Pelican = 3,
    Fireball = 4,
    FatFly = 5,
    SimpleFly = 6,
    IceWall = 7,
    Drone = 8,
    ArcherShield = 9,
    Archer = 10,
}
