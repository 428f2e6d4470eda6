namespace Kelthorn.Tools.Font;

/// <summary>The whole way from the table of letters to a font file.</summary>
public static class Typeface
{
    public const string Family = "Wispling";

    public static byte[] Build(Weight weight)
    {
        var letters = LetterTable.Read();
        var spacing = new Spacing(weight);
        List<Glyph> glyphs = [.. letters.AsParallel().AsOrdered().Select(l => new Glyph(l.Chars, new Pen(weight).Outline(l)))];
        foreach (var (letter, glyph) in letters.Zip(glyphs)) spacing.SetBearings(letter, glyph);
        Spacing.SetDigits(glyphs.Where(g => "0123456789\u2007".Contains(g.Chars[0])));
        return new TrueType(Family, weight, glyphs, spacing.Kerning(glyphs)).Build();
    }
}
