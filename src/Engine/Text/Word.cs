using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Consecutive glyphs in the same font. Their positions are relative to the start of the word.</summary>
internal readonly record struct GlyphRun(FontFace Face, ushort[] Glyphs, SKPoint[] Points);

/// <summary>A shaped piece of text, usually a word. All lengths are for font size 1.</summary>
/// <param name="Stretches">The glyphs, grouped by font.</param>
/// <param name="Carets">
/// Caret position before each character and after the last one. A character that can't be separated from the previous one has the same
/// position.
/// </param>
internal sealed record Word(GlyphRun[] Stretches, float[] Carets)
{
    public float Width => Carets[^1];

    /// <summary>Whether the word can be split before a character.</summary>
    public bool Parts(int index) => index == Carets.Length - 1 || Carets[index] > Carets[index - 1];
}

internal sealed class WordBuilder(string text)
{
    private readonly List<GlyphRun> stretches = [];
    private readonly float[] advances = new float[text.Length];
    private float x;

    public void Add(FontFace? face, string language, int start, int end)
    {
        if (face is null || start == end) return;
        using var shaped = face.Shape(text, start, end, language);
        var infos = shaped.GetGlyphInfoSpan();
        var places = shaped.GetGlyphPositionSpan();
        var glyphs = new ushort[infos.Length];
        var points = new SKPoint[infos.Length];
        for (int i = 0; i < glyphs.Length; i++)
        {
            glyphs[i] = (ushort)infos[i].Codepoint;
            points[i] = new(x + places[i].XOffset * FontFace.Em, -places[i].YOffset * FontFace.Em);
            advances[infos[i].Cluster] += places[i].XAdvance * FontFace.Em;
            x += places[i].XAdvance * FontFace.Em;
        }
        stretches.Add(new(face, glyphs, points));
    }

    public Word Done()
    {
        var carets = new float[advances.Length + 1];
        float at = 0;
        for (int i = 0; i < advances.Length; i++)
        {
            carets[i] = advances[i] > 0 || i == 0 ? at : carets[i - 1];
            at += advances[i];
        }
        carets[^1] = at;
        return new([.. stretches], carets);
    }
}
