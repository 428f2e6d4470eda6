using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Normal, rare, epic, legendary: 0 to 3. Rarity is light: a rare thing has a stronger lamp, which reaches one to four sheets of paper.
/// </summary>
public static class Rarity
{
    public static readonly SKColor[] Colors = [Style.Rgb(0x7E8CA3), Style.Rgb(0x2E8BE6), Style.Rgb(0xA04BD9), Style.Rgb(0xF5A21B)];

    /// <summary>Nine tones each, from its lamp to its ink, so a rarity lights a room like any world.</summary>
    public static readonly PaperWorld[] Worlds =
    [
        Light(0, 0xFFFBEA, 0xE8EBE8, 0xCBD4DD, 0xA6B3C6, 0x7E8CA3, 0x5D6B88, 0x434F6E, 0x2B3454, 0x151A33),
        Light(1, 0xF4FBF4, 0xCFF1FA, 0x97D9F7, 0x58B6F3, 0x2E8BE6, 0x226BC6, 0x1C4E9C, 0x173470, 0x0E1A40),
        Light(2, 0xFFF8EE, 0xFBDCF3, 0xEBB2F1, 0xCB7FEA, 0xA04BD9, 0x7A37B6, 0x592A90, 0x3B1F67, 0x1C1039),
        Light(3, 0xFFFCE0, 0xFFEC9C, 0xFFD257, 0xFFB833, 0xF5A21B, 0xD2691F, 0x9C3F2A, 0x602531, 0x2B1023),
    ];

    private static PaperWorld Light(int rarity, params uint[] tones) =>
        new($"Rarity {rarity}", PaperWorld.Castle.Scenery, new(Style.W / 2, 700), tones);
}
