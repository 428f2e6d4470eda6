namespace Kelthorn.Customization;

/// <summary>Stored as a number: never change one.</summary>
public enum CustomizeItemType
{
    Hat = 0,
    Sticker = 1,
    Bow = 2,

    /// <summary>No item: its number is an amount of dust.</summary>
    Dust = 3,
    Glasses = 4,
    Beard = 5,
    Emoji = 6,
    Phrase = 7,
}
