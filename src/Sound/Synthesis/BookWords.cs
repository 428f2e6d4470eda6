using System.Globalization;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Takes the words of a text one after the other.</summary>
internal sealed class BookWords(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int at;

    public bool IsAtEnd => at == words.Length;

    /// <summary>The word that comes next, without taking it.</summary>
    public string Ahead => IsAtEnd ? "" : words[at];

    public string Next()
    {
        if (IsAtEnd) throw new FormatException(at == 0 ? "nothing is said here" : $"something is missing after '{words[^1]}'");
        return words[at++];
    }

    public float NextNumber() => Number(Next());

    public void Expect(string word)
    {
        if (Next() is var found && found != word) throw new FormatException($"'{found}' stands where '{word}' was expected");
    }

    public static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw new FormatException($"'{word}' is neither a number nor a known word");
}
