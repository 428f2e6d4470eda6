using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Consecutive glyphs of a word that use the same font. Their positions are relative to the start of the word, at font size 1.
/// </summary>
internal readonly record struct GlyphRun(FontFace Face, ushort[] Glyphs, SKPoint[] Points);

/// <summary>A piece of text after shaping, usually a single word. All positions and widths are for font size 1.</summary>
/// <param name="GlyphRuns">The glyphs, grouped by font.</param>
/// <param name="CaretPositions">
/// Horizontal caret position before each character, followed by the one after the last character. Characters that can't be separated, such
/// as a letter and its combining accent, share a position.
/// </param>
internal sealed record Word(GlyphRun[] GlyphRuns, float[] CaretPositions)
{
    public float Width => CaretPositions[^1];

    /// <summary>
    /// Whether the word can be split before the character at the given index. False if this would separate a letter from its combining
    /// accent, for example.
    /// </summary>
    public bool CanSplitAt(int index) => index == CaretPositions.Length - 1 || CaretPositions[index] > CaretPositions[index - 1];
}

internal sealed class WordBuilder(string text)
{
    private readonly List<GlyphRun> glyphRuns = [];
    private readonly float[] advances = new float[text.Length];
    private float x;

    public void Add(FontFace? face, string language, int start, int end)
    {
        if (face is null || start == end) return;
        using var shaped = face.Shape(text, start, end, language);
        var infos = shaped.GetGlyphInfoSpan();
        var positions = shaped.GetGlyphPositionSpan();
        var glyphs = new ushort[infos.Length];
        var points = new SKPoint[infos.Length];
        for (int i = 0; i < glyphs.Length; i++)
        {
            glyphs[i] = (ushort)infos[i].Codepoint;
            points[i] = new(x + positions[i].XOffset * FontFace.UnitLength, -positions[i].YOffset * FontFace.UnitLength);
            advances[infos[i].Cluster] += positions[i].XAdvance * FontFace.UnitLength;
            x += positions[i].XAdvance * FontFace.UnitLength;
        }
        glyphRuns.Add(new(face, glyphs, points));
    }

    public Word Build()
    {
        var carets = new float[advances.Length + 1];
        float at = 0;
        for (int i = 0; i < advances.Length; i++)
        {
            carets[i] = advances[i] > 0 || i == 0 ? at : carets[i - 1];
            at += advances[i];
        }
        carets[^1] = at;
        return new([.. glyphRuns], carets);
    }
}
