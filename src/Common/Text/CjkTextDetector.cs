namespace Morvek.Common;

public static class CjkTextDetector
{
    /// <summary>Whether a character belongs to a Chinese, Japanese or Korean script, including punctuation.</summary>
    public static bool IsCjkChar(char character) => character is
        (>= '\u1100' and <= '\u11FF')     // Hangul letters
        or (>= '\u2E80' and <= '\u2EFF')  // radicals
        or (>= '\u3000' and <= '\u303F')  // punctuation
        or (>= '\u3041' and <= '\u309E')  // Hiragana
        or (>= '\u30A1' and <= '\u30FE')  // Katakana
        or (>= '\u3131' and <= '\u3163')  // Hangul compatibility letters
        or (>= '\u3200' and <= '\u4DBF')  // enclosed and combined characters, rare ideographs
        or (>= '\u4E00' and <= '\u9FFF')  // ideographs
        or (>= '\uAC00' and <= '\uD7AF')  // Hangul syllables
        or (>= '\uFE30' and <= '\uFE4F')  // punctuation for vertical text
        or (>= '\uFF67' and <= '\uFF9F'); // half-width Katakana
}
