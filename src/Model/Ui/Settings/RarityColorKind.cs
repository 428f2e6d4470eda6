namespace Kelthorn.Ui;

/// <summary>What a rarity colour is used for.</summary>
public enum RarityColorKind
{
    Base = 0,
    Texts = 1,
    LightEffects = 2,
    Frames = 3,
    Particles = 4,
    UIHeaders = 5,
}
