using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Buffer = HarfBuzzSharp.Buffer;

namespace Kelthorn.Engine;

/// <summary>A typeface prepared for text shaping. Instances are cached for the lifetime of the program.</summary>
internal sealed class FontFace
{
    /// <summary>HarfBuzz units per em. This value is large because HarfBuzz rounds positions to whole units.</summary>
    private const int UnitsPerEm = 1 << 14;

    /// <summary>Length of one HarfBuzz unit, as a fraction of the font size.</summary>
    public const float UnitLength = 1f / UnitsPerEm;

    private static readonly ConcurrentDictionary<(nint Handle, SKFontStyleWeight? Weight), FontFace?> cache = new();
    private static readonly Feature[] features = [new(Tag.Parse("tnum"))]; // tabular digits, so that counters don't jitter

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
        shaper.SetScale(UnitsPerEm, UnitsPerEm);
        shaper.SetFunctionsOpenType();
        shaper.SetVariations([.. typeface.VariationDesignPosition.Select(at => new Variation { Tag = at.Axis, Value = at.Value })]);
    }

    /// <summary>
    /// Stroke width that makes a fallback font look as heavy as the game's typeface, as a fraction of the font size. 0 if no stroke is
    /// needed.
    /// </summary>
    public float Thickening { get; }

    /// <summary>
    /// Returns the cached face for a typeface. Returns null if the typeface is null or has no glyphs, because typefaces without glyphs must
    /// never be passed to HarfBuzz.
    /// </summary>
    /// <param name="typeface">Typeface to prepare for shaping.</param>
    /// <param name="weight">Weight that a fallback font should imitate. Pass null to leave the typeface as it is.</param>
    public static FontFace? Get(SKTypeface? typeface, SKFontStyleWeight? weight = null) =>
        typeface is null || typeface.GlyphCount == 0 ? null : cache.GetOrAdd((typeface.Handle, weight), _ => Open(typeface, weight));

    private static FontFace? Open(SKTypeface typeface, SKFontStyleWeight? weight)
    {
        using var stream = typeface.OpenStream(out int index);
        return stream is null ? null : new(typeface, stream.ToHarfBuzzBlob(), index, weight);
    }

    /// <summary>
    /// Whether the typeface has a glyph for every code point in a character. Joiners and other invisible code points don't need one.
    /// </summary>
    public bool HasGlyphs(ReadOnlySpan<char> character)
    {
        foreach (var rune in character.EnumerateRunes())
        {
            if (shaper.TryGetNominalGlyph(rune.Value, out _)) continue;
            if (Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Format or UnicodeCategory.Control)) return false;
        }
        return true;
    }

    public SKFont CreateFont(float size) => new(typeface, size)
    {
        Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias, Embolden = embolden,
    };

    /// <summary>Shapes part of a string. Cluster indices in the result are relative to the start of the whole string.</summary>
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
