namespace Kelthorn.Tools.Font;

/// <summary>Heights of the lines to which letters are aligned, in thousandths of an em.</summary>
internal static class FontMetrics
{
    public const float Descender = -195;
    public const float Baseline = 0;
    public const float XHeight = 542;
    public const float CapHeight = 710;
    public const float Ascender = 760;

    /// <summary>How far round shapes extend beyond a line, in thousandths of an em. Without this, they would look too small.</summary>
    public const float Overshoot = 10;

    /// <summary>Lower edge of accents above lowercase letters and of the dot on the i, in thousandths of an em.</summary>
    public const float LowercaseMark = 626;

    /// <summary>Lower edge of accents above capitals, in thousandths of an em.</summary>
    public const float CapitalMark = 768;

    /// <summary>Height of a text line above the baseline, in thousandths of an em. The whole line is 1.21 em high.</summary>
    public const int LineAscent = 960;

    /// <summary>Height of a text line below the baseline, in thousandths of an em.</summary>
    public const int LineDescent = 250;
}
