namespace Kelthorn.Engine;

/// <summary>
/// The space that a text can use, and how the text is adapted to it. If the width or height is infinite, the text is aligned with the point
/// at which it is drawn.
/// </summary>
public sealed record TextConstraints(float Width = float.PositiveInfinity, float Height = float.PositiveInfinity)
{
    public static TextConstraints Unlimited { get; } = new();

    public bool Wrap { get; init; } = true;

    /// <summary>
    /// Whether all lines get about the same length. Otherwise lines are filled one by one, but a very short last line is still avoided.
    /// </summary>
    public bool HasEvenLines { get; init; }

    /// <summary>Smallest font size to which a text may shrink to fit. 0 prevents shrinking.</summary>
    public float MinFontSize { get; init; }

    /// <summary>Whether a text that still doesn't fit is cut off with an ellipsis. Otherwise it extends beyond its space.</summary>
    public bool HasEllipsis { get; init; }
}
