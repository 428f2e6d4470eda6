namespace Kelthorn.Engine;

/// <summary>
/// Space available for text, and how the text is fitted into it. If the width or height is infinite, the text is aligned to the point at
/// which it is drawn.
/// </summary>
public sealed record TextConstraints(float Width = float.PositiveInfinity, float Height = float.PositiveInfinity)
{
    public static TextConstraints Unlimited { get; } = new();

    public bool Wrap { get; init; } = true;

    /// <summary>
    /// Whether to make all lines about equally long. Otherwise, each line is filled before the next, but a very short last line is still
    /// avoided.
    /// </summary>
    public bool HasEvenLines { get; init; }

    /// <summary>Minimum font size when shrinking text to fit. 0 disables shrinking.</summary>
    public float MinFontSize { get; init; }

    /// <summary>
    /// Whether text that still doesn't fit is truncated with an ellipsis. Otherwise, it extends beyond the available space.
    /// </summary>
    public bool HasEllipsis { get; init; }
}
