namespace Kelthorn.Tools.Font;

/// <summary>Vertical font metrics, in thousandths of an em.</summary>
internal static class FontMetrics
{
    public const float Descender = -195;
    public const float Baseline = 0;
    public const float XHeight = 542;
    public const float CapHeight = 710;
    public const float Ascender = 760;

    /// <summary>
    /// How far round letters extend beyond the baseline, the x-height and similar lines, in thousandths of an em. Without this, they would
    /// look too small.
    /// </summary>
    public const float Overshoot = 10;

    /// <summary>Y coordinate of the lower edge of lowercase accents and of the dot on the i, in thousandths of an em.</summary>
    public const float LowercaseMark = 626;

    /// <summary>Y coordinate of the lower edge of accents on capitals, in thousandths of an em.</summary>
    public const float CapitalMark = 768;

    /// <summary>How far a line of text extends above the baseline, in thousandths of an em. The whole line is 1.21 em high.</summary>
    public const int LineAscent = 960;

    /// <summary>How far a line of text extends below the baseline, in thousandths of an em.</summary>
    public const int LineDescent = 250;
}
