using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Kelthorn.Tools.Font;

/// <summary>Creates a TrueType font file. The first glyph is used for missing characters.</summary>
internal sealed class TrueType(string family, Weight weight, List<Glyph> glyphs, List<Kern> kerns)
{
    private const int Scale = 2; // font units per unit of the letter table
    private const int Em = 1000 * Scale;
    private const int LineAscent = FontMetrics.LineAscent * Scale, LineDescent = FontMetrics.LineDescent * Scale;

    /// <summary>Maximum number of kerning pairs. The font file stores the length of the kerning table in only 16 bits.</summary>
    private const int MaxKerns = 10900;

    private readonly FontData outlines = new(), glyphOffsets = new(), horizontalMetrics = new();

    // Largest and smallest values of all glyphs, in font units
    private int xMin, yMin, xMax, yMax, maxPoints, maxContours, maxAdvance, minRightBearing;

    /// <summary>A point of an outline, in font units.</summary>
    private readonly record struct Dot(int X, int Y, bool IsOnCurve);

    public byte[] Build()
    {
        foreach (var glyph in glyphs) Add(glyph);
        glyphOffsets.U32(outlines.Length);

        (int Code, int Glyph)[] codes = [.. glyphs.SelectMany((g, i) => g.Chars.Select(c => ((int)c, i))).OrderBy(c => c.Item1)];
        return Join(new(StringComparer.Ordinal)
        {
            ["head"] = Head(),
            ["hhea"] = HorizontalHead(),
            ["maxp"] = Maxima(),
            ["OS/2"] = Metrics(codes[0].Code, codes[^1].Code),
            ["hmtx"] = horizontalMetrics,
            ["loca"] = glyphOffsets,
            ["glyf"] = outlines,
            ["cmap"] = Characters(codes),
            ["kern"] = Kerning(),
            ["name"] = Names(),
            ["post"] = new FontData().U32(0x30000, 0).U16(-Em / 10, Em / 20).U32(0, 0, 0, 0, 0), // underline; no glyph names
            ["gasp"] = new FontData().U16(1, 1, 0xffff, 0xA), // on Windows: smoothing at every size, no grid fitting
        });
    }

    private static int Round(float value) => (int)MathF.Round(value * Scale);

    private void Add(Glyph glyph)
    {
        glyphOffsets.U32(outlines.Length);
        List<Dot>[] contours = [.. glyph.Contours.Select(c => Clean(c, glyph.Shift)).Where(c => c.Count > 2)];
        Dot[] dots = [.. contours.SelectMany(c => c)];
        int advance = Round(glyph.Advance), left = 0;
        if (dots.Length > 0)
        {
            left = dots.Min(d => d.X);
            int right = dots.Max(d => d.X), low = dots.Min(d => d.Y), high = dots.Max(d => d.Y);
            (xMin, yMin, xMax, yMax) = (Math.Min(xMin, left), Math.Min(yMin, low), Math.Max(xMax, right), Math.Max(yMax, high));
            maxPoints = Math.Max(maxPoints, dots.Length);
            maxContours = Math.Max(maxContours, contours.Length);
            minRightBearing = Math.Min(minRightBearing, advance - right);

            outlines.U16(contours.Length, left, low, right, high);
            int last = -1;
            foreach (var contour in contours) outlines.U16(last += contour.Count);
            outlines.U16(0); // no instructions
            AddOutline(dots);
            outlines.PadTo4();
        }
        horizontalMetrics.U16(advance, left);
        maxAdvance = Math.Max(maxAdvance, advance);
    }

    /// <summary>Rounds a contour to whole font units and merges consecutive points that end up almost at the same position.</summary>
    private static List<Dot> Clean(List<OutlinePoint> contour, float shift)
    {
        static bool AreNear(Dot a, Dot b) => Math.Abs(a.X - b.X) + Math.Abs(a.Y - b.Y) < 2;

        List<Dot> dots = [];
        foreach (var point in contour)
        {
            var dot = new Dot(Round(point.Position.X + shift), Round(point.Position.Y), point.IsOnCurve);
            if (dots.Count == 0 || !AreNear(dots[^1], dot)) dots.Add(dot);
            else if (dot.IsOnCurve) dots[^1] = dot;
        }
        while (dots.Count > 1 && AreNear(dots[^1], dots[0])) dots.RemoveAt(dots.Count - 1);
        return dots;
    }

    private void AddOutline(Dot[] dots)
    {
        FontData xs = new(), ys = new();
        int x = 0, y = 0;
        foreach (var dot in dots)
        {
            outlines.U8((dot.IsOnCurve ? 1 : 0) | AddStep(xs, dot.X - x, 2, 16) | AddStep(ys, dot.Y - y, 4, 32));
            (x, y) = (dot.X, dot.Y);
        }
        xs.WriteTo(outlines);
        ys.WriteTo(outlines);
    }

    /// <summary>Writes a coordinate relative to the previous one, in as few bytes as possible, and returns its flags.</summary>
    /// <param name="to">Data to which the coordinate is appended.</param>
    /// <param name="step">Difference from the previous coordinate.</param>
    /// <param name="shortFlag">Flag for a coordinate that takes only one byte.</param>
    /// <param name="sameOrPositiveFlag">Flag for an unchanged coordinate, or for the positive sign of a single byte.</param>
    private static int AddStep(FontData to, int step, int shortFlag, int sameOrPositiveFlag)
    {
        if (step == 0) return sameOrPositiveFlag;
        if (Math.Abs(step) > 255)
        {
            to.U16(step);
            return 0;
        }
        to.U8(Math.Abs(step));
        return step > 0 ? shortFlag | sameOrPositiveFlag : shortFlag;
    }

    private FontData Head() => new FontData()
        .U32(0x10000, 0x10000) // versions of the table and the font
        .U32(0, 0x5F0F3CF5) // checksum, which is filled in at the end, and magic number
        .U16(3, Em)
        .U32(0, 0, 0, 0) // no dates, so that the same letters always give the same file
        .U16(xMin, yMin, xMax, yMax)
        .U16(0, 8, 2, 1, 0); // style, smallest readable size in pixels, direction, 32-bit offsets

    private FontData HorizontalHead() => new FontData()
        .U32(0x10000)
        .U16(LineAscent, -LineDescent, 0, maxAdvance, xMin, minRightBearing, xMax)
        .U16(1, 0, 0, 0, 0, 0, 0, 0) // an upright caret
        .U16(glyphs.Count);

    private FontData Maxima() => new FontData()
        .U32(0x10000)
        .U16(glyphs.Count, maxPoints, maxContours, 0, 0, 2)
        .U16(new int[8]); // no composite glyphs and no instructions

    private FontData Metrics(int firstCode, int lastCode) => new FontData()
        .U16(4, (int)glyphs.Average(g => Round(g.Advance)), weight.Class, 5, 0)
        .U16(Em * 65 / 100, Em * 6 / 10, 0, Em / 14) // subscript: size and offset
        .U16(Em * 65 / 100, Em * 6 / 10, 0, Em * 45 / 100) // superscript
        .U16(Em / 20, Em * 3 / 10, 0) // strikeout
        .U32(0, 0).U16(0) // no classification
        .U32(0x80000207, 0x22, 0, 0) // Unicode ranges
        .Text("WISP", Encoding.ASCII)
        .U16(weight.Class == 400 ? 0xC0 : 0x80, firstCode, lastCode, LineAscent, -LineDescent, 0, LineAscent, LineDescent)
        .U32(0x17, 0) // code pages: Latin, Central European, Cyrillic, Turkish
        .U16(Round(FontMetrics.XHeight), Round(FontMetrics.CapHeight), 0, 32, 2);

    /// <summary>Creates the table that maps characters to glyphs. Consecutive characters with consecutive glyphs share an entry.</summary>
    private static FontData Characters((int Code, int Glyph)[] codes)
    {
        List<(int First, int Last, int Shift)> runs = [];
        foreach (var (code, glyph) in codes)
        {
            if (runs.Count > 0 && runs[^1].Last == code - 1 && runs[^1].Shift == glyph - code)
                runs[^1] = runs[^1] with { Last = code };
            else runs.Add((code, code, glyph - code));
        }
        runs.Add((0xffff, 0xffff, 1));

        return new FontData().U16(0, 1, 3, 1).U32(12)
            .U16(4, 16 + 8 * runs.Count, 0, 2 * runs.Count).U16(SearchHints(runs.Count, 2))
            .U16(runs.Select(r => r.Last)).U16(0)
            .U16(runs.Select(r => r.First))
            .U16(runs.Select(r => r.Shift))
            .U16(new int[runs.Count]);
    }

    /// <summary>Returns the values that old font readers need for a binary search in a table.</summary>
    /// <param name="count">Number of entries in the table.</param>
    /// <param name="size">Size of an entry, in bytes.</param>
    private static int[] SearchHints(int count, int size)
    {
        int log = BitOperations.Log2((uint)count), range = size << log;
        return [range, log, size * count - range];
    }

    /// <summary>Creates the kerning table. If there are too many pairs, only those with the strongest kerning are included.</summary>
    private FontData Kerning()
    {
        Kern[] pairs = [.. kerns.OrderByDescending(k => MathF.Abs(k.Offset)).Take(MaxKerns).OrderBy(k => k.Left).ThenBy(k => k.Right)];
        var data = new FontData().U16(0, 1).U16(0, 14 + 6 * pairs.Length, 1, pairs.Length).U16(SearchHints(pairs.Length, 6));
        foreach (var (left, right, by) in pairs) data.U16(left, right, Round(by));
        return data;
    }

    private FontData Names()
    {
        string style = weight.Name;
        bool isRegular = style == "Regular";
        (int Id, string Name)[] names =
        [
            (1, isRegular ? family : $"{family} {style}"),
            (2, "Regular"),
            (3, $"{family} {style} 1.0"),
            (4, $"{family} {style}"),
            (5, "Version 1.0"),
            (6, $"{family}-{style}"),
            (16, family),
            (17, style),
        ];

        FontData head = new FontData().U16(0, names.Length, 6 + 12 * names.Length), text = new();
        foreach (var (id, name) in names)
        {
            head.U16(3, 1, 0x409, id, name.Length * 2, (int)text.Length);
            text.Text(name, Encoding.BigEndianUnicode);
        }
        text.WriteTo(head);
        return head;
    }

    /// <summary>Joins the tables into a font file, with a directory and checksums.</summary>
    private static byte[] Join(SortedDictionary<string, FontData> tables)
    {
        int bodyAt = 12 + 16 * tables.Count, headAt = 0;
        FontData head = new FontData().U32(0x10000).U16(tables.Count).U16(SearchHints(tables.Count, 16)), body = new();

        foreach (var (tag, data) in tables)
        {
            if (tag == "head") headAt = bodyAt + (int)body.Length;
            int length = (int)data.Length;
            byte[] bytes = data.PadTo4().ToArray();
            head.Text(tag, Encoding.ASCII).U32(Sum(bytes), bodyAt + body.Length, length);
            body.Write(bytes);
        }

        body.WriteTo(head);
        byte[] font = head.ToArray();
        // The checksum of the whole file must have a fixed value. A field of the head table makes up the difference.
        BinaryPrimitives.WriteUInt32BigEndian(font.AsSpan(headAt + 8), 0xB1B0AFBA - Sum(font));
        return font;
    }

    private static uint Sum(ReadOnlySpan<byte> bytes)
    {
        uint sum = 0;
        for (int i = 0; i < bytes.Length; i += 4) sum += BinaryPrimitives.ReadUInt32BigEndian(bytes[i..]);
        return sum;
    }
}
