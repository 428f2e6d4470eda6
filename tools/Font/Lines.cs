namespace Kelthorn.Tools.Font;

/// <summary>The lines that letters stand on and reach up to, in thousandths of the em.</summary>
internal static class Lines
{
    public const float Descender = -195;
    public const float Base = 0;
    public const float Small = 542;
    public const float Capital = 710;
    public const float Ascender = 760;

    /// <summary>Round tops and feet pass their line by this, or they look too short.</summary>
    public const float Overshoot = 10;

    /// <summary>Where marks above small letters stand, and the dot of i.</summary>
    public const float SmallMark = 626;
    public const float CapitalMark = 768;

    /// <summary>Up and down make the font's line height: 1.21 em.</summary>
    public const int Up = 960;
    public const int Down = 250;
}
