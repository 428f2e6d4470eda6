namespace Kelthorn.Rewards;

/// <summary>Stored as a number: never change one.</summary>
public enum RarityType
{
    Any = -2,
    NoType = -1,
    Normal = 0,
    Rare = 1,
    Epic = 2,
    Legendary = 3,

    /// <summary>The number of rarities that things can have.</summary>
    LastElement = 4,
}
