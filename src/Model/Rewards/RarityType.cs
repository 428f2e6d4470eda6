namespace Kelthorn.Rewards;

/// <summary>Rarity of an item or a card. Stored as a number, so never change existing values.</summary>
public enum RarityType
{
    Any = -2,
    NoType = -1,
    Normal = 0,
    Rare = 1,
    Epic = 2,
    Legendary = 3,

    /// <summary>Number of rarities that an item can have.</summary>
    LastElement = 4,
}
