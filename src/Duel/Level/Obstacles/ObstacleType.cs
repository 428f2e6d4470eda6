namespace Kelthorn.Level;

/// <summary>Kind of obstacle that a <see cref="SpotController"/> creates in the level.</summary>
public enum ObstacleType
{
    SimpleFly = 0,
    FatFly = 1,
    SwarmOfFlies = 2,
    Fireball = 3,
    SolidBox = 4,
    DestroyableBox = 5,
    obstacle_box = 6,
    Pelican = 7,
    CUSTOM = 8,
}
