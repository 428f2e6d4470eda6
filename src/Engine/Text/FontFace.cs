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

    private static readonly ConcurrentDictionary<(nint Handle, SKFontStyleWeight? Weight), FontFace?> all = new();
    private static readonly Feature[] features = [new(Tag.Parse("tnum"))]; // digits of one width: counters don't tremble

    private readonly SKTypeface typeface;
    private readonly Font shaper;
    private readonly bool embolden;

    private FontFace(SKTypeface typeface, Blob file, int index, SKFontStyleWeight? weight)
    {
        this.typeface = typeface;
        var face = new Face(file, index);
        embolden = weight is SKFontStyleWeight.Bold && typeface.FontWeight < 600;
        Thickening = weight is SKFontStyleWeight.Medium && typeface.FontWeight < 500 && !face.HasColorLayers ? 0.016f : 0;
        shaper = new Font(face);
        shaper.SetScale(Unit, Unit);
        shaper.SetFunctionsOpenType();
        shaper.SetVariations([.. typeface.VariationDesignPosition.Select(at => new Variation { Tag = at.Axis, Value = at.Value })]);
    }

    /// <summary>What the letters need round them to look as strong as the game's own, as a part of their size.</summary>
    public float Thickening { get; }

    /// <summary>None for a typeface without glyphs: HarfBuzz must never see one.</summary>
    /// <param name="weight">How strong it should look, for one that stands in for another.</param>
    public static FontFace? Of(SKTypeface? typeface, SKFontStyleWeight? weight = null) =>
        typeface is null || typeface.GlyphCount == 0 ? null : all.GetOrAdd((typeface.Handle, weight), _ => Open(typeface, weight));

    private static FontFace? Open(SKTypeface typeface, SKFontStyleWeight? weight)
    {
        using var stream = typeface.OpenStream(out int index);
        return stream is null ? null : new(typeface, stream.ToHarfBuzzBlob(), index, weight);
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
