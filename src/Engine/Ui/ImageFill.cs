namespace Kelthorn.Engine;

/// <summary>Which part of an image is seen when it is not filled.</summary>
public enum ImageFill
{
    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From the foot.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}
