using System.Collections.Concurrent;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Measures and lays out text in the game's typeface. Layouts are cached, because most text doesn't change between frames.
/// </summary>
public static class Letters
{
    private const int MaxCached = 2000;
    private static readonly ConcurrentDictionary<(string Text, float Size, bool Heavy, float MaxWidth, string Language), TextLayout> cachedLayouts =
        new();

    /// <summary>Font sizes to try, in descending order, until the text fits the available width.</summary>
    private static readonly float[] fontSizes = [66, 40, 28, 23, 20];

    static Letters() => RegisterTypefaces();

    /// <summary>
    /// Registers the game's typefaces with the engine. This happens automatically when the class is first used, so call it only if the
    /// engine shows text before then.
    /// </summary>
    public static void RegisterTypefaces()
    {
        Register(Typefaces.Regular, LookContent.GetFontPath("Wispling-Regular.ttf"));
        Register(Typefaces.Heavy, LookContent.GetFontPath("Wispling-Black.ttf"));

        static void Register(string name, string file)
        {
            var typeface = SKTypeface.FromFile(file) ?? throw new FileNotFoundException("Typeface not found.", file);
            Typefaces.Register(name, typeface);
        }
    }

    /// <summary>Whether the game's regular typeface or a system font has a glyph for every character of the text.</summary>
    public static bool CanWrite(string text) => Typefaces.CanWrite(text);

    /// <summary>Returns the layout of a string, from the cache if possible.</summary>
    /// <param name="text">Text to lay out.</param>
    /// <param name="size">Font size, in canvas units.</param>
    /// <param name="heavy">Whether the text is bold.</param>
    /// <param name="maxWidth">Width at which lines are wrapped, in canvas units.</param>
    internal static TextLayout GetLayout(string text, float size, bool heavy = true, float maxWidth = float.PositiveInfinity)
    {
        var key = (text, size, heavy, maxWidth, Typefaces.Language);
        if (cachedLayouts.TryGetValue(key, out var layout)) return layout;
        if (cachedLayouts.Count > MaxCached) cachedLayouts.Clear(); // mostly outdated times and numbers

        return cachedLayouts.GetOrAdd(key, static k => new(
            k.Text,
            new() { Face = k.Heavy ? Typefaces.Heavy : Typefaces.Regular, Size = k.Size },
            new(k.MaxWidth) { HasEvenLines = true }));
    }

    public static float Width(string text, float size, bool heavy = true) => GetLayout(text, size, heavy).Width;

    /// <summary>
    /// Returns the largest font size, up to <paramref name="size"/>, at which the text fits into <paramref name="maxWidth"/>. If no size
    /// fits, returns the minimum font size.
    /// </summary>
    public static float FitSize(string text, float size, float maxWidth, bool heavy = true) =>
        maxWidth == float.MaxValue ? size : FitSize(size, maxWidth, s => Width(text, s, heavy));

    /// <summary>
    /// Returns the largest font size, up to <paramref name="size"/>, at which the measured width fits into <paramref name="maxWidth"/>. If
    /// no size fits, returns the minimum font size.
    /// </summary>
    /// <param name="size">Preferred font size.</param>
    /// <param name="maxWidth">Available width, in canvas units.</param>
    /// <param name="measure">Returns the width at a given font size.</param>
    public static float FitSize(float size, float maxWidth, Func<float, float> measure) =>
        fontSizes.Where(s => s < size).Prepend(size).FirstOrDefault(s => measure(s) <= maxWidth, fontSizes[^1]);

    /// <summary>Wraps text at the given width, into lines of similar length.</summary>
    public static List<string> Wrap(string text, float size, float maxWidth, bool heavy = false) =>
        [.. GetLayout(text, size, heavy, maxWidth).Lines.Select(line => text[line.Start..line.End].TrimEnd())];

    /// <summary>Formats a number with thin spaces as thousands separators.</summary>
    public static string FormatNumber(int n) =>
        n.ToString("#,0", Typefaces.Culture).Replace(Typefaces.Culture.NumberFormat.NumberGroupSeparator, "\u2009");
}
