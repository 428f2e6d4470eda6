using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A typeface with system fonts as fallbacks, for text in one language. Shapes words and caches recently used ones.</summary>
internal sealed class FontChain
{
    private readonly string language;
    private readonly Func<int, SKTypeface?> findFallback;
    private readonly SKFontStyleWeight weight;
    private readonly FontFace? mainFace;

    /// <summary>
    /// Fallback fonts for characters missing from the typeface, keyed by Unicode code point. A value is null if no font has the character.
    /// </summary>
    private readonly ConcurrentDictionary<int, FontFace?> fallbackFaces = new();
    private readonly RecentTexts<Word> wordCache;

    public FontChain(SKTypeface? typeface, string language, Func<int, SKTypeface?>? findFallback = null)
    {
        this.language = language == "zh" ? "zh-CN" : language; // with plain "zh", the system chooses a Japanese font
        this.findFallback = findFallback ?? FindSystemTypeface;

        // Use at least medium weight for fallback fonts, because the game's regular typeface is heavier than usual.
        weight = typeface is { FontWeight: >= 600 } ? SKFontStyleWeight.Bold : SKFontStyleWeight.Medium;

        mainFace = FontFace.Get(typeface);
        wordCache = new(4000, Shape);
    }

    public Word GetWord(ReadOnlySpan<char> text) => wordCache.Get(text);

    /// <summary>Whether the typeface or a system font has a glyph for every character in the given text.</summary>
    public bool HasGlyphs(ReadOnlySpan<char> text)
    {
        for (int length; text.Length > 0; text = text[length..])
        {
            length = StringInfo.GetNextTextElementLength(text);
            if (mainFace?.HasGlyphs(text[..length]) != true && GetFallback(text[..length]) is null) return false;
        }
        return true;
    }

    private Word Shape(string text)
    {
        if (text.Any(char.IsControl)) text = string.Concat(text.Select(c => char.IsControl(c) ? ' ' : c));

        var word = new WordBuilder(text);
        FontFace? face = null;
        int start = 0;
        for (int i = 0, length; i < text.Length; i += length)
        {
            length = StringInfo.GetNextTextElementLength(text.AsSpan(i));
            var next = ChooseFace(text.AsSpan(i, length), face);
            if (next != face)
            {
                word.Add(face, language, start, i);
                start = i;
            }
            face = next;
        }

        word.Add(face, language, start, text.Length);
        return word.Build();
    }

    /// <summary>
    /// Chooses the font for a character. Neighbouring characters missing from the typeface share a fallback font if possible.
    /// </summary>
    private FontFace? ChooseFace(ReadOnlySpan<char> character, FontFace? previousFace)
    {
        if (mainFace is not null && mainFace.HasGlyphs(character)) return mainFace;
        if (previousFace is not null && previousFace != mainFace && previousFace.HasGlyphs(character))
            return previousFace;
        return GetFallback(character) ?? mainFace;
    }

    private FontFace? GetFallback(ReadOnlySpan<char> character)
    {
        Rune.DecodeFromUtf16(character, out var rune, out _);
        return fallbackFaces.GetOrAdd(rune.Value, code => FontFace.Get(findFallback(code), weight));
    }

    private SKTypeface? FindSystemTypeface(int code) =>
        SKFontManager.Default.MatchCharacter(null, weight, SKFontStyleWidth.Normal, SKFontStyleSlant.Upright, [language], code);
}
