using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Registry of the typefaces for text. Missing glyphs are taken from system fonts or, if no font has them, shown as a box. Register the
/// game's typefaces before the first text is laid out.
/// </summary>
public static class Typefaces
{
    public const string Regular = "regular", Heavy = "heavy";

    private static readonly ConcurrentDictionary<string, SKTypeface> registered = new();
    private static readonly ConcurrentDictionary<(string Name, string Language), FontChain> chains = new();

    /// <summary>
    /// Language tag used for text by default, such as "ja" or "pt-BR". It selects the right glyphs for characters that Chinese, Japanese
    /// and Korean share but write differently. Setting it also changes <see cref="Culture"/>.
    /// </summary>
    public static string Language
    {
        get => Culture.Name;
        set => Culture = CultureInfo.GetCultureInfo(value);
    }

    /// <summary>
    /// Culture for formatting and sorting everything that players read, such as numbers, dates and names. All other code uses the invariant
    /// culture.
    /// </summary>
    public static CultureInfo Culture { get; private set; } = CultureInfo.GetCultureInfo("en");

    /// <summary>
    /// Registers a typeface under a name. Pass null to use the system's default typeface instead, for example if the file can't be read.
    /// </summary>
    public static void Register(string name, SKTypeface? typeface)
    {
        if (typeface is null) registered.TryRemove(name, out _);
        else registered[name] = typeface;
        foreach (var key in chains.Keys.Where(key => key.Name == name)) chains.TryRemove(key, out _);
    }

    /// <summary>Whether every character in the text has a glyph in the regular typeface or a system font.</summary>
    public static bool CanWrite(string text) => GetChain(Regular, null).HasGlyphs(text);

    internal static FontChain GetChain(string name, string? language) =>
        chains.GetOrAdd((name, language ?? Language), static key => new(Find(key.Name), key.Language));

    private static SKTypeface Find(string name)
    {
        if (registered.TryGetValue(name, out var typeface)) return typeface;
        return SKTypeface.FromFamilyName(null, name == Heavy ? SKFontStyle.Bold : SKFontStyle.Normal);
    }
}
