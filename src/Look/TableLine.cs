using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Reads a line of a text table word by word. A missing or invalid word throws a <see cref="FormatException"/>.</summary>
internal sealed class TableLine(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Index of the next word to read.</summary>
    private int nextIndex;

    public bool HasMore => nextIndex < words.Length;

    /// <summary>Reads the next word.</summary>
    /// <param name="expected">Description of the expected word, for the error message if it is missing.</param>
    public string Next(string expected = "a word")
    {
        if (HasMore)
            return words[nextIndex++];
        throw new FormatException(nextIndex == 0 ? $"{expected} is missing." : $"{expected} is missing after \"{words[nextIndex - 1]}\".");
    }

    public float Number(string expected = "a number") => ToNumber(Next(expected));
    public SKPoint Point(string expected = "a point") => ToPoint(Next(expected));

    /// <summary>Reads all remaining words.</summary>
    public string[] Rest()
    {
        string[] rest = words[nextIndex..];
        nextIndex = words.Length;
        return rest;
    }

    public static float ToNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new FormatException($"\"{word}\" is not a number.");

    /// <summary>Converts "x,y" to a point on the canvas. The y axis points up in tables, but down on the canvas.</summary>
    public static SKPoint ToPoint(string word)
    {
        string[] both = word.Split(',');
        return both.Length == 2 ? new(ToNumber(both[0]), -ToNumber(both[1])) : throw new FormatException($"\"{word}\" is not a point x,y.");
    }

    /// <summary>Reads a table line by line, ignoring comments and empty lines. Error messages name the table and the line number.</summary>
    /// <param name="table">Name of the table, for error messages.</param>
    /// <param name="text">Content of the table.</param>
    /// <param name="read">Called for each line. Should throw a <see cref="FormatException"/> if the line is invalid.</param>
    public static void ReadAll(string table, string text, Action<TableLine> read)
    {
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            var words = new TableLine(line.Split('#')[0].Trim());
            if (!words.HasMore)
                continue;
            try
            {
                read(words);
            }
            catch (FormatException e)
            {
                throw new FormatException($"{table}, line {number}: {e.Message}", e);
            }
        }
    }
}
