using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The game's typeface. Lines that have been set are kept, since most texts stay the same from frame to frame.</summary>
public static class Letters
{
    private const int Most = 4000;
    private static readonly SKTypeface heavyFace = Face("Wispling-Black.ttf"), plainFace = Face("Wispling-Regular.ttf");
    private static readonly ConcurrentDictionary<(string, float, bool), Line> kept = new();

    /// <summary>The sizes that texts step down to when they have no room.</summary>
    private static readonly float[] sizes = [66, 40, 28, 23, 20];

    private static SKTypeface Face(string file) => SKTypeface.FromFile(LookContent.Font(file));

    internal static Line Set(string text, float size, bool heavy = true)
    {
        if (kept.Count > Most) kept.Clear();                // clocks and numbers never come back
        return kept.GetOrAdd((text, size, heavy), Make);
    }

    public static float Width(string text, float size, bool heavy = true) => Set(text, size, heavy).Width;

    /// <summary>The largest size, up to <paramref name="size"/>, at which a text fits.</summary>
    public static float Fit(string text, float size, float room, bool heavy = true) => room == float.MaxValue ? size : Fit(size, room, s => Width(text, s, heavy));

    public static float Fit(float size, float room, Func<float, float> measure) => sizes.Where(s => s < size).Prepend(size).FirstOrDefault(s => measure(s) <= room, sizes[^1]);

    /// <summary>The text in lines of about the same length.</summary>
    public static List<string> Wrap(string text, float size, float room, bool heavy = false)
    {
        var lines = Broken(text, size, room, heavy);
        for (float less = room - 10; less > 100 && Broken(text, size, less, heavy) is var even && even.Count == lines.Count; less -= 10) lines = even;
        return lines;
    }

    private static List<string> Broken(string text, float size, float room, bool heavy)
    {
        var lines = new List<string>();
        foreach (string word in text.Split(' '))
            if (lines.Count > 0 && Width(lines[^1] + " " + word, size, heavy) <= room) lines[^1] += " " + word;
            else lines.Add(word);
        return lines;
    }

    /// <summary>Thousands apart by a thin space.</summary>
    public static string Number(int n) => n.ToString("#,0", CultureInfo.InvariantCulture).Replace(',', '\u2009');

    /// <summary>Skia sets text without kerning; this sets it with.</summary>
    private static Line Make((string Text, float Size, bool Heavy) key)
    {
        using var font = new SKFont(key.Heavy ? heavyFace : plainFace, key.Size) { Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.None };
        var kerns = font.Typeface.GetKerningPairAdjustments(font.GetGlyphs(key.Text)) ?? [];
        var at = font.GetGlyphOffsets(key.Text, 0);
        float moved = 0;
        for (int i = 1; i < at.Length; i++)
        {
            if (i <= kerns.Length) moved += kerns[i - 1] * font.Size / font.Typeface.UnitsPerEm;
            at[i] += moved;
        }
        return new(SKTextBlob.CreateHorizontal(key.Text, font, at, 0), font.MeasureText(key.Text) + moved);
    }
}
