namespace Kelthorn.Engine;

/// <summary>Direction in which an image is revealed as its <see cref="Image.FillAmount"/> increases.</summary>
public enum ImageFill
{
    /// <summary>From left to right.</summary>
    Horizontal,

    /// <summary>From bottom to top.</summary>
    Vertical,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}
