using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>How a text looks. Lengths are those at <see cref="Size"/>, and shrink with a text that has to.</summary>
public sealed record TextStyle
{
    /// <summary>A name registered with <see cref="Typefaces"/>.</summary>
    public string Face { get; init; } = Typefaces.Regular;

    public float Size { get; init; } = 28;
    public SKColor Color { get; init; } = SKColors.Black;
    public SKTextAlign Align { get; init; } = SKTextAlign.Left;
    public VerticalAlign VerticalAlign { get; init; } = VerticalAlign.Top;

    /// <summary>From one baseline to the next, as a part of the size.</summary>
    public float LineSpacing { get; init; } = 1.21f;

    /// <summary>How far the outline reaches beyond the letters; 0 is none.</summary>
    public float Outline { get; init; }

    public SKColor OutlineColor { get; init; } = SKColors.Black;

    /// <summary>Where the hard shadow falls; empty is none.</summary>
    public SKPoint Shadow { get; init; }

    public SKColor ShadowColor { get; init; } = SKColors.Black;

    /// <summary>From the top of the capitals to the foot of each line, in place of the colour.</summary>
    public (SKColor Top, SKColor Foot)? Gradient { get; init; }

    /// <summary>Only for a text that is not in <see cref="Typefaces.Language"/>.</summary>
    public string? Language { get; init; }
}

public enum VerticalAlign { Top, Middle, Bottom }
