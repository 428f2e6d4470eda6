using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A typeface with the system's fonts as fallback, for one language. Shapes words and caches the recent ones.</summary>
internal sealed class FontChain
{
    private readonly string language;
    private readonly Func<int, SKTypeface?> match;
    private readonly SKFontStyleWeight weight;
    private readonly FontFace? own;

    /// <summary>Fallback font for each Unicode code point that the typeface lacks, or null if no font has it.</summary>
    private readonly ConcurrentDictionary<int, FontFace?> standIns = new();
    private readonly RecentTexts<Word> words;

    public FontChain(SKTypeface? typeface, string language, Func<int, SKTypeface?>? match = null)
    {
        this.language = language == "zh" ? "zh-CN" : language; // with plain "zh", the system chooses a Japanese font
        this.match = match ?? MatchSystem;

        // Fallback fonts are at least Medium, because the game's regular typeface is heavier than usual.
        weight = typeface is { FontWeight: >= 600 } ? SKFontStyleWeight.Bold : SKFontStyleWeight.Medium;

        own = FontFace.Of(typeface);
        words = new(4000, Shape);
    }

    public Word Word(ReadOnlySpan<char> text) => words.Get(text);

    /// <summary>Whether the typeface or a system font has a glyph for every character of a text.</summary>
    public bool Has(ReadOnlySpan<char> text)
    {
        for (int length; text.Length > 0; text = text[length..])
        {
            length = StringInfo.GetNextTextElementLength(text);
            if (own?.Has(text[..length]) != true && StandInFor(text[..length]) is null) return false;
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
            var next = FaceFor(text.AsSpan(i, length), face);
            if (next != face)
            {
                word.Add(face, language, start, i);
                start = i;
            }
            face = next;
        }

        word.Add(face, language, start, text.Length);
        return word.Done();
    }

    /// <summary>
    /// Chooses the font for a character. Neighbouring characters that the typeface lacks use the same fallback font if possible.
    /// </summary>
    private FontFace? FaceFor(ReadOnlySpan<char> sign, FontFace? before)
    {
        if (own is not null && own.Has(sign)) return own;
        if (before is not null && before != own && before.Has(sign)) return before;
        return StandInFor(sign) ?? own;
    }

    private FontFace? StandInFor(ReadOnlySpan<char> sign)
    {
        Rune.DecodeFromUtf16(sign, out var rune, out _);
        return standIns.GetOrAdd(rune.Value, code => FontFace.Of(match(code), weight));
    }

    private SKTypeface? MatchSystem(int code) =>
        SKFontManager.Default.MatchCharacter(null, weight, SKFontStyleWidth.Normal, SKFontStyleSlant.Upright, [language], code);
}
