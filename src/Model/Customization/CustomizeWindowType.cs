namespace Kelthorn.Customization;

/// <summary>The tabs of the customize screen.</summary>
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
