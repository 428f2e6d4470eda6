namespace Kelthorn.Ui;

/// <summary>Purpose of a rarity colour, such as text or frames.</summary>
public enum RarityColorKind
{
    Base = 0,
    Texts = 1,
    LightEffects = 2,
    Frames = 3,
    Particles = 4,
    UIHeaders = 5,
}
