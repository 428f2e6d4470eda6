using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Font, colours and alignment of text. If the text has to shrink to fit, its outline and shadow shrink with it.</summary>
public sealed record TextStyle
{
    /// <summary>Name of a typeface registered with <see cref="Typefaces"/>.</summary>
    public string Face { get; init; } = Typefaces.Regular;

    public float Size { get; init; } = 28;
    public SKColor Color { get; init; } = SKColors.Black;
    public SKTextAlign Align { get; init; } = SKTextAlign.Left;
    public VerticalAlign VerticalAlign { get; init; } = VerticalAlign.Top;

    /// <summary>Distance between baselines, as a multiple of the font size.</summary>
    public float LineSpacing { get; init; } = 1.21f;

    /// <summary>How far the outline extends beyond the letters, in the same unit as <see cref="Size"/>. 0 means no outline.</summary>
    public float OutlineWidth { get; init; }

    public SKColor OutlineColor { get; init; } = SKColors.Black;

    /// <summary>
    /// Offset of a hard-edged shadow, in the same unit as <see cref="Size"/>, with y pointing down. (0, 0) means no shadow.
    /// </summary>
    public SKPoint ShadowOffset { get; init; }

    public SKColor ShadowColor { get; init; } = SKColors.Black;

    /// <summary>
    /// Vertical gradient that replaces the colour. On each line, it runs from the top of the capital letters to the baseline.
    /// </summary>
    public (SKColor Top, SKColor Bottom)? Gradient { get; init; }

    /// <summary>Language code of the text, such as "ja", or null for <see cref="Typefaces.Language"/>.</summary>
    public string? Language { get; init; }
}

public enum VerticalAlign { Top, Middle, Bottom }
