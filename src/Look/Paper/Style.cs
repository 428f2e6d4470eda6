using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Sizes and colours that are the same in every world.</summary>
public static class Style
{
    /// <summary>The canvas that everything is measured on.</summary>
    public const float W = 1920, H = 1080;

    /// <summary>Canvas units in a unit of the world, in the usual view.</summary>
    public const float Unit = W / 26;

    /// <summary>The corners of cards and buttons, and how much of their strip of colour shows below them.</summary>
    public const float Round = 22, Strip = 6;

    /// <summary>What is left free at the sides and at the top of a page.</summary>
    public const float Side = 36, Top = 30;

    /// <summary>The least width and height of what can be pressed.</summary>
    public const float Touch = 72;

    public static readonly SKColor
        Gold = Rgb(0xFFC23C),
        GoldDark = Rgb(0xD98A1F),
        Frost = Rgb(0x7FDDFF),
        Steel = Rgb(0xB9D2E6),
        Wood = Rgb(0xB8693D),
        Dust = Rgb(0xF2A0D0);

    public static SKColor Rgb(uint rgb) => new(0xFF000000 | rgb);

    public static SKColor Mix(SKColor a, SKColor b, float t) => new(
        (byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t),
        (byte)(a.Blue + (b.Blue - a.Blue) * t), (byte)(a.Alpha + (b.Alpha - a.Alpha) * t));
}
