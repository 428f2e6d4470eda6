using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Buffer = HarfBuzzSharp.Buffer;

namespace Kelthorn.Engine;

/// <summary>One typeface, ready to shape text. There is one for each typeface in use, and it stays.</summary>
internal sealed class FontFace
{
    private const int Unit = 1 << 14; // HarfBuzz counts in whole numbers

    /// <summary>What one unit of shaped text is at size 1.</summary>
    public const float Em = 1f / Unit;

    private static readonly ConcurrentDictionary<(nint Handle, bool Bold), FontFace?> all = new();
    private static readonly Feature[] features = [new(Tag.Parse("tnum"))]; // digits of one width: counters don't tremble

    private readonly SKTypeface typeface;
    private readonly Font shaper;
    private readonly bool embolden;

    private FontFace(SKTypeface typeface, Blob file, int index, bool bold)
    {
        this.typeface = typeface;
        embolden = bold && typeface.FontWeight < 600;
        shaper = new Font(new Face(file, index));
        shaper.SetScale(Unit, Unit);
        shaper.SetFunctionsOpenType();
        shaper.SetVariations([.. typeface.VariationDesignPosition.Select(at => new Variation { Tag = at.Axis, Value = at.Value })]);
    }

    /// <summary>None for a typeface without glyphs: HarfBuzz must never see one.</summary>
    public static FontFace? Of(SKTypeface? typeface, bool bold) =>
        typeface is null || typeface.GlyphCount == 0 ? null : all.GetOrAdd((typeface.Handle, bold), _ => Open(typeface, bold));

    private static FontFace? Open(SKTypeface typeface, bool bold)
    {
        using var stream = typeface.OpenStream(out int index);
        return stream is null ? null : new(typeface, stream.ToHarfBuzzBlob(), index, bold);
    }

    /// <summary>Whether all parts of a sign are there. Joiners and the like need no glyph.</summary>
    public bool Has(ReadOnlySpan<char> sign)
    {
        foreach (var rune in sign.EnumerateRunes())
            if (!shaper.TryGetNominalGlyph(rune.Value, out _) && Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Format or UnicodeCategory.Control)) return false;
        return true;
    }

    public SKFont Font(float size) => new(typeface, size)
    {
        Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias, Embolden = embolden,
    };

    /// <summary>Shapes a part of the text. Clusters count from the beginning of the whole text.</summary>
    public Buffer Shape(string text, int start, int end, string language)
    {
        var buffer = new Buffer();
        buffer.AddUtf16(text, start, end - start);
        buffer.GuessSegmentProperties();
        buffer.Language = new Language(language);
        lock (shaper) shaper.Shape(buffer, features);
        return buffer;
    }
}
