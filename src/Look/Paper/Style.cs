using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Sizes and colours that are the same in every world.</summary>
public static class Style
{
    public const float W = 1920, H = 1080, Unit = W / 26;      // canvas, and pixels in a world unit in the usual view
    public const float Round = 22, Strip = 6;                  // corners of cards and buttons, and the colour that shows below them
    public const float Side = 36, Top = 30, Touch = 72;        // from the edges of the canvas; the least size of what can be pressed

    public static readonly SKColor
        Gold = Rgb(0xFFC23C), GoldDark = Rgb(0xD98A1F), Frost = Rgb(0x7FDDFF), Steel = Rgb(0xB9D2E6), Wood = Rgb(0xB8693D),
            Dust = Rgb(0xF2A0D0);

    public static SKColor Rgb(uint rgb) => new(0xFF000000 | rgb);

    public static SKColor Mix(SKColor a, SKColor b, float t) => new(
        (byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t),
        (byte)(a.Blue + (b.Blue - a.Blue) * t), (byte)(a.Alpha + (b.Alpha - a.Alpha) * t));
}
