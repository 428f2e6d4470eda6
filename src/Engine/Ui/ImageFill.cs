namespace Kelthorn.Engine;

/// <summary>Direction in which a partly visible image fills up.</summary>
public enum ImageFill
{
    /// <summary>From left to right.</summary>
    Horizontal,

    /// <summary>From bottom to top.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}
