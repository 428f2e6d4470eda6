namespace Kelthorn.Tools.Font;

/// <summary>How far the right glyph of a pair moves from where the side bearings put it.</summary>
internal readonly record struct Kern(int Left, int Right, float By);

/// <summary>
/// Sets side bearings and kerning from the shapes. Two glyphs push each other apart at every height, the more the
/// closer they are; a pair stands right when it pushes as much as two upright stems do at the weight's gap.
/// </summary>
internal sealed class Spacing(Weight weight)
{
    private const int Latin = 1, Cyrillic = 2, Sign = 7; // bits: a sign stands next to letters of any script
    private const float LeastKern = 14;

    private static readonly float[] stem = new float[Glyph.Steps];

    public void SetBearings(Letter letter, Glyph glyph)
    {
        bool isSpace = glyph.Contours.Count == 0;
        if (isSpace)
        {
            glyph.Advance = letter.Left;
            return;
        }
        glyph.Gap = weight.Gap * (letter.Top == Lines.Capital ? 1.08f : 1);
        float least = glyph.Gap * 0.18f, ink = MathF.Min(glyph.High, letter.Top) - MathF.Max(glyph.Low, 0);
        float left = Distance(stem, glyph.Left, 0, letter.Top, ink, glyph.Gap) - glyph.Gap / 2;
        float right = Distance(glyph.Right, stem, 0, letter.Top, ink, glyph.Gap) - glyph.Gap / 2;
        glyph.Shift = MathF.Max(least - glyph.Left.Min(), left) + letter.Left;
        glyph.Advance = glyph.Shift + MathF.Max(least + glyph.Right.Max(), right) + letter.Right;
        if (letter.IsMark) (glyph.Shift, glyph.Advance) = (glyph.Shift - glyph.Advance, 0);
    }

    /// <summary>All digits get the width of the widest, so that numbers stand still while they count.</summary>
    public static void SetDigits(IEnumerable<Glyph> digits)
    {
        float width = digits.Max(d => d.Advance);
        foreach (var d in digits) (d.Shift, d.Advance) = (d.Shift + (width - d.Advance) / 2, width);
    }

    public List<Kern> Kerning(List<Glyph> glyphs)
    {
        List<Kern> kerns = [];
        for (int i = 0; i < glyphs.Count; i++)
        {
            for (int j = 0; j < glyphs.Count; j++)
            {
                if (!CanMeet(glyphs[i], glyphs[j])) continue;
                float by = Kerning(glyphs[i], glyphs[j]);
                if (MathF.Abs(by) >= LeastKern) kerns.Add(new(i, j, by));
            }
        }
        return kerns;
    }

    private float Kerning(Glyph a, Glyph b)
    {
        float low = MathF.Min(0, MathF.Max(a.Low, b.Low)), high = MathF.Max(Lines.Small, MathF.Min(a.High, b.High));
        float ink = MathF.Min(high, MathF.Min(a.High - a.Low, b.High - b.Low));
        float by = Distance(a.Right, b.Left, low, high, ink, (a.Gap + b.Gap) / 2) - (a.Advance - a.Shift + b.Shift);
        return Math.Clamp(by * 0.75f, -weight.Gap * 0.65f, weight.Gap * 0.3f);
    }

    /// <summary>Whether two glyphs can stand side by side in a word: letters of one script, or a letter and a sign; never digits.</summary>
    private static bool CanMeet(Glyph a, Glyph b)
    {
        int x = Script(a), y = Script(b);
        bool isSmallBeforeCapital = char.IsLower(a.Chars[0]) && char.IsUpper(b.Chars[0]);
        return (x & y) != 0 && (x != Sign || y != Sign) && !isSmallBeforeCapital;
    }

    private static int Script(Glyph glyph)
    {
        if (char.IsLetter(glyph.Chars[0])) return glyph.Chars.Aggregate(0, (script, c) => script | (c < 0x400 ? Latin : Cyrillic));
        return ".,:;!?'\"‘’“”„«»‹›()[]-–—*/".Contains(glyph.Chars[0]) ? Sign : 0;
    }

    /// <summary>How far apart the origins of two shapes must be, looking from one height to another.</summary>
    private static float Distance(float[] right, float[] left, float low, float high, float ink, float gap)
    {
        int from = (int)(low - Glyph.Bottom) / Glyph.Step, to = (int)(high - Glyph.Bottom) / Glyph.Step;
        float rows = MathF.Max(ink, 250) / Glyph.Step, near = -500, far = 2000;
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
