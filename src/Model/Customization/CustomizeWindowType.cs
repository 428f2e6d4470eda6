namespace Kelthorn.Customization;

/// <summary>Tabs of the customisation screen.</summary>
public enum CustomizeWindowType
{
    Hat = 0,
    Glasses = 1,
    Beard = 2,
    Flag = 3,
    Bow = 4,
    Emoji = 5,
    Phrase = 6,
}
