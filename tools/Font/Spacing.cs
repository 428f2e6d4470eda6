namespace Kelthorn.Tools.Font;

/// <summary>Kerning of a pair of glyphs.</summary>
/// <param name="Left">Index of the left glyph.</param>
/// <param name="Right">Index of the right glyph.</param>
/// <param name="Offset">
/// Horizontal offset of the right glyph, in thousandths of an em. Negative values bring the glyphs closer together.
/// </param>
internal readonly record struct Kern(int Left, int Right, float Offset);

/// <summary>
/// Computes side bearings and kerning from the glyph shapes. Neighbouring glyphs are treated as if they repelled each other at every
/// height, more strongly the closer they are. Their distance is right if the total force is the same as between two upright stems with the
/// font weight's normal gap.
/// </summary>
internal sealed class Spacing(Weight weight)
{
    // Flags for the scripts that a glyph can stand next to. Punctuation can stand next to letters of any script.
    private const int Latin = 1, Cyrillic = 2, Punctuation = 7;

    /// <summary>Smallest kerning offset that is stored, in thousandths of an em.</summary>
    private const float MinKern = 14;

    /// <summary>Edge of an upright stem in each row. Side bearings are computed as if each glyph stood next to this stem.</summary>
    private static readonly float[] stemEdge = new float[Glyph.RowCount];

    /// <summary>Sets a glyph's width and the horizontal offset of its outline.</summary>
    public void SetBearings(Letter letter, Glyph glyph)
    {
        bool isSpace = glyph.Contours.Count == 0;
        if (isSpace)
        {
            glyph.Advance = letter.LeftCorrection;
            return;
        }

        glyph.StemGap = weight.Gap * (letter.Height == FontMetrics.CapHeight ? 1.08f : 1);
        float minBearing = glyph.StemGap * 0.18f;
        float ink = MathF.Min(glyph.MaxY, letter.Height) - MathF.Max(glyph.MinY, 0);
        float left = FindDistance(stemEdge, glyph.LeftEdge, 0, letter.Height, ink, glyph.StemGap) - glyph.StemGap / 2;
        float right = FindDistance(glyph.RightEdge, stemEdge, 0, letter.Height, ink, glyph.StemGap) - glyph.StemGap / 2;
        glyph.Shift = MathF.Max(minBearing - glyph.LeftEdge.Min(), left) + letter.LeftCorrection;
        glyph.Advance = glyph.Shift + MathF.Max(minBearing + glyph.RightEdge.Max(), right) + letter.RightCorrection;

        if (letter.IsMark)
        {
            // A mark has no width and is drawn over the letter before it.
            glyph.Shift -= glyph.Advance;
            glyph.Advance = 0;
        }
    }

    /// <summary>Gives all digits the same width, so that a number doesn't jitter while it counts up or down.</summary>
    public static void UnifyDigitWidths(IEnumerable<Glyph> digits)
    {
        float width = digits.Max(d => d.Advance);
        foreach (var d in digits)
        {
            d.Shift += (width - d.Advance) / 2;
            d.Advance = width;
        }
    }

    /// <summary>Returns the kerning for all pairs of glyphs that need it.</summary>
    public List<Kern> Kerning(List<Glyph> glyphs)
    {
        List<Kern> kerns = [];
        for (int i = 0; i < glyphs.Count; i++)
        {
            for (int j = 0; j < glyphs.Count; j++)
            {
                if (!CanHaveKerning(glyphs[i], glyphs[j])) continue;
                float by = Kerning(glyphs[i], glyphs[j]);
                if (MathF.Abs(by) >= MinKern) kerns.Add(new(i, j, by));
            }
        }
        return kerns;
    }

    private float Kerning(Glyph a, Glyph b)
    {
        float low = MathF.Min(0, MathF.Max(a.MinY, b.MinY)), high = MathF.Max(FontMetrics.XHeight, MathF.Min(a.MaxY, b.MaxY));
        float ink = MathF.Min(high, MathF.Min(a.MaxY - a.MinY, b.MaxY - b.MinY));
        float by = FindDistance(a.RightEdge, b.LeftEdge, low, high, ink, (a.StemGap + b.StemGap) / 2) - (a.Advance - a.Shift + b.Shift);
        return Math.Clamp(by * 0.75f, -weight.Gap * 0.65f, weight.Gap * 0.3f);
    }

    /// <summary>
    /// Whether a pair of glyphs can have kerning. Letters of the same script can, and so can a letter and a punctuation mark. Digits can't,
    /// nor can a lowercase letter before a capital.
    /// </summary>
    private static bool CanHaveKerning(Glyph a, Glyph b)
    {
        int x = Script(a), y = Script(b);
        bool isSmallBeforeCapital = char.IsLower(a.Chars[0]) && char.IsUpper(b.Chars[0]);
        return (x & y) != 0 && (x != Punctuation || y != Punctuation) && !isSmallBeforeCapital;
    }

    private static int Script(Glyph glyph)
    {
        if (char.IsLetter(glyph.Chars[0]))
            return glyph.Chars.Aggregate(0, (script, c) => script | (c < 0x400 ? Latin : Cyrillic));
        return ".,:;!?'\"‘’“”„«»‹›()[]-–—*/".Contains(glyph.Chars[0]) ? Punctuation : 0;
    }

    /// <summary>Returns the distance between the origins of two correctly spaced shapes, in thousandths of an em.</summary>
    /// <param name="right">Right edge of the left shape in each row.</param>
    /// <param name="left">Left edge of the right shape in each row.</param>
    /// <param name="low">Y coordinate at which the comparison begins.</param>
    /// <param name="high">Y coordinate at which the comparison ends.</param>
    /// <param name="ink">Height of the shorter shape.</param>
    /// <param name="gap">Ideal gap between two upright stems.</param>
    private static float FindDistance(float[] right, float[] left, float low, float high, float ink, float gap)
    {
        int from = (int)(low - Glyph.Bottom) / Glyph.RowHeight, to = (int)(high - Glyph.Bottom) / Glyph.RowHeight;
        float rows = MathF.Max(ink, 250) / Glyph.RowHeight;

        float near = -500, far = 2000;
        while (far - near > 0.5f)
        {
            float middle = (near + far) / 2, push = 0;
            for (int y = from; y < to; y++)
            {
                float white = MathF.Max(0.02f, (middle + left[y] - right[y]) / gap);
                push += 1 / (white * white);
            }
            if (push > rows) near = middle;
            else far = middle;
        }

        return far;
    }
}
