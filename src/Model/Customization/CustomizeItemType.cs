namespace Kelthorn.Customization;

/// <summary>Kinds of customisation items. Saved as numbers, so existing values must never change.</summary>
public enum CustomizeItemType
{
    Hat = 0,
    Sticker = 1,
    Bow = 2,

    /// <summary>A currency rather than an item. Has an amount instead of an ID.</summary>
    Dust = 3,
    Glasses = 4,
    Beard = 5,
    Emoji = 6,
    Phrase = 7,
}
