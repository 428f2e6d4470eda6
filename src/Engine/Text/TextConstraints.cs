namespace Kelthorn.Engine;

/// <summary>The box that a text has to itself, and what happens when it is too small. Without a width or height the text is placed round the point where it is drawn.</summary>
public sealed record TextConstraints(float Width = float.PositiveInfinity, float Height = float.PositiveInfinity)
{
    public static TextConstraints Unlimited { get; } = new();

    public bool Wrap { get; init; } = true;

    /// <summary>Lines of about the same length, instead of full ones and a shorter last one. One that would be very short is always avoided.</summary>
    public bool Even { get; init; }

    /// <summary>A text that doesn't fit becomes smaller, down to this size; 0 keeps it as it is.</summary>
    public float MinFontSize { get; init; }

    /// <summary>What still doesn't fit is cut off with an ellipsis; else it runs over the edge.</summary>
    public bool Ellipsis { get; init; }
}
