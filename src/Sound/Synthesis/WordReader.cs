using System.Globalization;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Reads a text word by word.</summary>
internal sealed class WordReader(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int nextIndex;

    public bool IsAtEnd => nextIndex == words.Length;

    /// <summary>The next word, or an empty string at the end. Doesn't advance.</summary>
    public string NextWord => IsAtEnd ? "" : words[nextIndex];

    public string ReadWord()
    {
        if (IsAtEnd)
            throw new FormatException(nextIndex == 0 ? "a word is missing here" : $"something is missing after '{words[^1]}'");
        return words[nextIndex++];
    }

    public float ReadNumber() => ParseNumber(ReadWord());

    /// <summary>Reads the next word. Throws an exception if it isn't the expected one.</summary>
    public void Expect(string word)
    {
        string found = ReadWord();
        if (found != word) throw new FormatException($"expected '{word}' but found '{found}'");
    }

    public static float ParseNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"'{word}' is neither a number nor a known word");
}
