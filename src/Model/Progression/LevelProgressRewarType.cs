namespace Kelthorn.Progression;

/// <summary>Type of reward for reaching a player level.</summary>
public enum LevelProgressRewarType
{
    None = 0,
    Arrow = 1,
    Arena = 2,
    Chest = 3,
    Gold = 4,
    Gem = 5,
    Map = 6,
    Keys = 7,
    Gift = 8,
}
