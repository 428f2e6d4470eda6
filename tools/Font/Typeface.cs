namespace Kelthorn.Tools.Font;

/// <summary>Builds the game's fonts from the letter table.</summary>
public static class Typeface
{
    public const string Family = "Wispling";

    /// <summary>Builds the font file for a font weight and returns its contents.</summary>
    public static byte[] Build(Weight weight)
    {
        var letters = LetterTable.Read();
        var spacing = new Spacing(weight);
        List<Glyph> glyphs = [.. letters.AsParallel().AsOrdered().Select(l => new Glyph(l.Chars, new Pen(weight).Outline(l)))];

        foreach (var (letter, glyph) in letters.Zip(glyphs)) spacing.SetBearings(letter, glyph);
        Spacing.UnifyDigitWidths(glyphs.Where(g => "0123456789\u2007".Contains(g.Chars[0])));
        return new TrueType(Family, weight, glyphs, spacing.Kerning(glyphs)).Build();
    }
}
