using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Typefaces for text, registered by name. System fonts provide any missing characters, and a box is shown if no font has one. Register the
/// game's typefaces before the first text is laid out.
/// </summary>
public static class Typefaces
{
    public const string Regular = "regular", Heavy = "heavy";

    private static readonly ConcurrentDictionary<string, SKTypeface> registered = new();
    private static readonly ConcurrentDictionary<(string Name, string Language), FontChain> chains = new();

    /// <summary>
    /// Default language of texts, such as "ja" or "pt-BR". It affects characters that Chinese, Japanese and Korean share but write
    /// differently.
    /// </summary>
    public static string Language
    {
        get => Culture.Name;
        set => Culture = CultureInfo.GetCultureInfo(value);
    }

    /// <summary>
    /// Culture for everything that players read, such as numbers, dates and sorted names. The rest of the program uses the invariant
    /// culture.
    /// </summary>
    public static CultureInfo Culture { get; private set; } = CultureInfo.GetCultureInfo("en");

    /// <summary>
    /// Registers a typeface under a name. Pass null to use the system's default font, for example if the file can't be read.
    /// </summary>
    public static void Register(string name, SKTypeface? typeface)
    {
        if (typeface is null) registered.TryRemove(name, out _);
        else registered[name] = typeface;
        foreach (var key in chains.Keys.Where(key => key.Name == name)) chains.TryRemove(key, out _);
    }

    /// <summary>Whether the regular typeface or a system font has a glyph for every character of a text.</summary>
    public static bool CanWrite(string text) => GetChain(Regular, null).HasGlyphs(text);

    internal static FontChain GetChain(string name, string? language) =>
        chains.GetOrAdd((name, language ?? Language), static key => new(Find(key.Name), key.Language));

    private static SKTypeface Find(string name)
    {
        if (registered.TryGetValue(name, out var typeface)) return typeface;
        return SKTypeface.FromFamilyName(null, name == Heavy ? SKFontStyle.Bold : SKFontStyle.Normal);
    }
}
