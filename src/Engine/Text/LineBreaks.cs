using System.Buffers;
using System.Globalization;
using System.Text;

namespace Kelthorn.Engine;

/// <summary>Where a line may break: after blanks and hyphens, and between Chinese and Japanese signs. Korean breaks at its blanks.</summary>
internal static class LineBreaks
{
    private static readonly SearchValues<char> neverFirst = SearchValues.Create("、。，．・：；？！）」』】〕〉》”’ー—…々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％℃,.!?:;)]}%");
    private static readonly SearchValues<char> neverLast = SearchValues.Create("（「『【〔〈《“‘￥＄([{");

    public static bool IsNewline(char c) => c is '\n' or '\r' or '\u2028' or '\u2029';

    /// <summary>Narrow and hard blanks keep numbers together, so they are letters here.</summary>
    public static bool IsBlank(char c) => c is ' ' or '\t' or '\u200B' or '\u3000';

    /// <summary>The end of the piece that begins at <paramref name="start"/> and stays on one line, with the blanks or the line break behind it.</summary>
    public static int Next(string text, int start)
    {
        int length;
        for (int i = start; i < text.Length; i += length)
        {
            Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out length);
            if (i > start && MayBreak(text, start, i, rune)) return i;
        }
        return text.Length;
    }

    private static bool MayBreak(string text, int start, int at, Rune next)
    {
        char before = text[at - 1], after = text[at];
        if (IsNewline(before)) return before != '\r' || after != '\n';
        if (IsBlank(after) || IsNewline(after)) return false;
        if (char.IsAsciiDigit(after) && text.AsSpan(start, at - start).TrimEnd(' ') is [.., ':' or '：']) return false; // "3. Turns left: 2" reads like a list
        if (IsBlank(before)) return true;
        if (before is '-' or '–' or '—' && at - 1 > start && Rune.IsLetter(next)) return true;
        return (IsSign(Before(text, at)) || IsSign(next.Value)) && !neverFirst.Contains(after) && !neverLast.Contains(before) && !Joins(next);
    }

    /// <summary>
    /// Whether a reader expects a new word where a line may break. Chinese and Japanese write no blanks: there it is behind punctuation and a few
    /// particles, and in Japanese where other signs follow the Hiragana that end a word.
    /// </summary>
    public static bool BeginsWord(string text, int at)
    {
        char before = text[at - 1], after = text[at];
        if (!IsSign(before) && !IsSign(after)) return true;
        if (IsBlank(before) || IsNewline(before) || (neverFirst.Contains(before) && char.IsPunctuation(before))) return true;
        return IsHiragana(after) ? before == 'を' : before == '的' || (IsHiragana(before) && before is not ('お' or 'ご' or 'っ'));
    }

    private static bool IsHiragana(char c) => c is >= '\u3041' and <= '\u309F';

    private static int Before(string text, int at)
    {
        Rune.DecodeLastFromUtf16(text.AsSpan(0, at), out var rune, out _);
        return rune.Value;
    }

    private static bool IsSign(int code) => code is (>= 0x2E80 and < 0x3130) or (>= 0x3190 and <= 0x9FFF) or (>= 0xF900 and <= 0xFAFF) or (>= 0xFF00 and <= 0xFFEF) or (>= 0x20000 and <= 0x3FFFF);

    private static bool Joins(Rune rune) => Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format;
}
