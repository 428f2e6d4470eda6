namespace Kelthorn.Tools.Font;

/// <summary>Heights of the lines to which letters are aligned, in thousandths of the em.</summary>
internal static class FontMetrics
{
    public const float Descender = -195;
    public const float Baseline = 0;
    public const float XHeight = 542;
    public const float CapHeight = 710;
    public const float Ascender = 760;

    /// <summary>How far round shapes extend beyond their line. Without this, they would look too short.</summary>
    public const float Overshoot = 10;

    /// <summary>Bottom of marks above lowercase letters, and of the dot on the i.</summary>
    public const float LowercaseMark = 626;

    /// <summary>Bottom of marks above capitals.</summary>
    public const float CapitalMark = 768;

    /// <summary>Height of a text line above the baseline. The whole line is 1.21 em high.</summary>
    public const int LineAscent = 960;

    /// <summary>Height of a text line below the baseline.</summary>
    public const int LineDescent = 250;
}
