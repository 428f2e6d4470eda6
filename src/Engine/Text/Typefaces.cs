using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The typefaces that texts are set in, by name. What a typeface lacks comes from the fonts of the system;
/// what these lack too shows as a box. Register the game's own typefaces before the first text is laid out.
/// </summary>
public static class Typefaces
{
    public const string Regular = "regular", Heavy = "heavy";

    private static readonly ConcurrentDictionary<string, SKTypeface> own = new();
    private static readonly ConcurrentDictionary<(string Name, string Language), FontChain> chains = new();

    /// <summary>The language that texts are in, as in "ja" or "pt-BR". Chinese, Japanese and Korean write the same letters in different ways.</summary>
    public static string Language
    {
        get => Culture.Name;
        set => Culture = CultureInfo.GetCultureInfo(value);
    }

    /// <summary>How this language writes numbers and dates and sorts names. For all that players read; the program itself runs in the invariant culture.</summary>
    public static CultureInfo Culture { get; private set; } = CultureInfo.GetCultureInfo("en");

    /// <summary>Without a typeface (its file could not be read), the name stands for the system's own font.</summary>
    public static void Register(string name, SKTypeface? typeface)
    {
        if (typeface is null) own.TryRemove(name, out _);
        else own[name] = typeface;
        foreach (var key in chains.Keys.Where(key => key.Name == name)) chains.TryRemove(key, out _);
    }

    /// <summary>Whether the typeface or the system's fonts have all letters of a text.</summary>
    public static bool CanWrite(string text) => Chain(Regular, null).Has(text);

    internal static FontChain Chain(string name, string? language) =>
        chains.GetOrAdd((name, language ?? Language), static key => new(Find(key.Name), key.Language));

    private static SKTypeface Find(string name) =>
        own.TryGetValue(name, out var typeface) ? typeface : SKTypeface.FromFamilyName(null, name == Heavy ? SKFontStyle.Bold : SKFontStyle.Normal);
}
