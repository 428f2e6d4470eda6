using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Sizes and colours that are the same in all worlds. Sizes are in canvas units.</summary>
public static class Style
{
    /// <summary>Width and height of the standard canvas, in canvas units. All pages are designed for this size.</summary>
    public const float W = 1920, H = 1080;

    /// <summary>Number of canvas units per world unit at the default zoom of a battle.</summary>
    public const float WorldUnit = W / 26;

    /// <summary>Corner radius of cards and buttons, in canvas units.</summary>
    public const float CornerRadius = 22;

    /// <summary>Visible height of the coloured strip below cards and buttons, in canvas units.</summary>
    public const float StripHeight = 6;

    /// <summary>Margin on the left and right of a page, in canvas units.</summary>
    public const float SideMargin = 36;

    /// <summary>Margin at the top of a page, in canvas units.</summary>
    public const float TopMargin = 30;

    /// <summary>Minimum width and height of anything that can be pressed, in canvas units.</summary>
    public const float MinTouchSize = 72;

    public static readonly SKColor
        Gold = Rgb(0xFFC23C),
        GoldDark = Rgb(0xD98A1F),
        Frost = Rgb(0x7FDDFF),
        Steel = Rgb(0xB9D2E6),
        Wood = Rgb(0xB8693D),
        Dust = Rgb(0xF2A0D0);

    /// <summary>Returns an opaque colour, given as 0xRRGGBB.</summary>
    public static SKColor Rgb(uint rgb) => new(0xFF000000 | rgb);

    /// <summary>Blends two colours. 0 returns the first one, and 1 the second one.</summary>
    public static SKColor Mix(SKColor a, SKColor b, float t) => new(
        (byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t),
        (byte)(a.Blue + (b.Blue - a.Blue) * t), (byte)(a.Alpha + (b.Alpha - a.Alpha) * t));
}
