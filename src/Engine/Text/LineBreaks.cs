using System.Buffers;
using System.Globalization;
using System.Text;

namespace Kelthorn.Engine;

/// <summary>
/// Finds possible line breaks: after spaces and hyphens, and between Chinese or Japanese characters. Korean only breaks at spaces.
/// </summary>
internal static class LineBreaks
{
    private static readonly SearchValues<char> forbiddenAtLineStart = SearchValues.Create("、。，．・：；？！）」』】〕〉》”’ー—…々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％℃,.!?:;)]}%");
    private static readonly SearchValues<char> forbiddenAtLineEnd = SearchValues.Create("（「『【〔〈《“‘￥＄([{");

    public static bool IsNewline(char c) => c is '\n' or '\r' or '\u2028' or '\u2029';

    /// <summary>
    /// Whether a character is a space at which a line may break. Excludes narrow and non-breaking spaces, which keep numbers together.
    /// </summary>
    public static bool IsBreakingSpace(char c) => c is ' ' or '\t' or '\u200B' or '\u3000';

    /// <summary>
    /// Returns the index of the first possible line break after <paramref name="start"/>. Spaces and newlines belong to the line before the
    /// break.
    /// </summary>
    public static int FindNext(string text, int start)
    {
        int length;
        for (int i = start; i < text.Length; i += length)
        {
            Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out length);
            if (i > start && CanBreak(text, start, i, rune)) return i;
        }
        return text.Length;
    }

    private static bool CanBreak(string text, int start, int index, Rune next)
    {
        char before = text[index - 1], after = text[index];
        if (IsNewline(before)) return before != '\r' || after != '\n';
        if (IsBreakingSpace(after) || IsNewline(after)) return false;

        // Don't break between a colon and a digit. Otherwise, "Damage: 3. Turns left: 2" could break before "3.", and the second line would
        // look like a list item.
        if (char.IsAsciiDigit(after) && text.AsSpan(start, index - start).TrimEnd(' ') is [.., ':' or '：'])
            return false;

        if (IsBreakingSpace(before)) return true;
        if (before is '-' or '–' or '—' && index - 1 > start && Rune.IsLetter(next)) return true;
        return (IsChineseOrJapanese(GetCodePointBefore(text, index)) || IsChineseOrJapanese(next.Value))
            && !forbiddenAtLineStart.Contains(after)
            && !forbiddenAtLineEnd.Contains(before)
            && !IsCombining(next);
    }

    /// <summary>
    /// Whether a new word starts at a possible line break. Chinese and Japanese have no spaces between words, so the result is a guess
    /// based on punctuation, a few particles and, in Japanese, the end of a Hiragana sequence.
    /// </summary>
    public static bool IsWordStart(string text, int index)
    {
        char before = text[index - 1], after = text[index];
        if (!IsChineseOrJapanese(before) && !IsChineseOrJapanese(after)) return true;
        if (IsBreakingSpace(before) || IsNewline(before)) return true;
        if (forbiddenAtLineStart.Contains(before) && char.IsPunctuation(before)) return true;

        if (IsHiragana(after)) return before == 'を';
        return before == '的' || (IsHiragana(before) && before is not ('お' or 'ご' or 'っ'));
    }

    private static bool IsHiragana(char c) => c is >= '\u3041' and <= '\u309F';

    private static int GetCodePointBefore(string text, int index)
    {
        Rune.DecodeLastFromUtf16(text.AsSpan(0, index), out var rune, out _);
        return rune.Value;
    }

    /// <summary>Whether a code point is a Chinese or Japanese character, including full-width punctuation.</summary>
    private static bool IsChineseOrJapanese(int code) => code is (>= 0x2E80 and < 0x3130) or (>= 0x3190 and <= 0x9FFF) or (>= 0xF900 and <= 0xFAFF)
        or (>= 0xFF00 and <= 0xFFEF) or (>= 0x20000 and <= 0x3FFFF);

    /// <summary>Whether a code point combines with the character before it, as accents do.</summary>
    private static bool IsCombining(Rune rune) => Rune.GetUnicodeCategory(rune)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format;
}
