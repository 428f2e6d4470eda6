using System.Globalization;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Splits a string at spaces and reads it word by word.</summary>
internal sealed class WordReader(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int nextIndex;

    public bool IsAtEnd => nextIndex == words.Length;

    /// <summary>The next word, or an empty string at the end of the text. Reading this property doesn't consume the word.</summary>
    public string NextWord => IsAtEnd ? "" : words[nextIndex];

    public string ReadWord()
    {
        if (IsAtEnd)
            throw new FormatException(nextIndex == 0 ? "a word is missing here" : $"something is missing after '{words[^1]}'");
        return words[nextIndex++];
    }

    public float ReadNumber() => ParseNumber(ReadWord());

    /// <summary>Consumes the next word. Throws a <see cref="FormatException"/> if it isn't the expected word.</summary>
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
