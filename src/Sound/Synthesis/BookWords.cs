using System.Globalization;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Reads the words of a text one after another.</summary>
internal sealed class BookWords(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int at;

    public bool IsAtEnd => at == words.Length;

    /// <summary>The next word, or an empty string at the end. Doesn't advance.</summary>
    public string Ahead => IsAtEnd ? "" : words[at];

    public string Next()
    {
        if (IsAtEnd) throw new FormatException(at == 0 ? "a word is missing here" : $"something is missing after '{words[^1]}'");
        return words[at++];
    }

    public float NextNumber() => Number(Next());

    /// <summary>Reads the next word. Throws an exception if it isn't the expected one.</summary>
    public void Expect(string word)
    {
        string found = Next();
        if (found != word) throw new FormatException($"expected '{word}' but found '{found}'");
    }

    public static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"'{word}' is neither a number nor a known word");
}
