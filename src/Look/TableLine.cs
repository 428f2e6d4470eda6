using System.Globalization;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The words of a table's line, one after the other. What is missing or wrong is said in words.</summary>
internal sealed class TableLine(string text)
{
    private readonly string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private int at;

    public bool More => at < words.Length;

    public string Next(string wanted = "a word")
    {
        if (More)
            return words[at++];
        throw new FormatException(at == 0 ? $"{wanted} is missing." : $"{wanted} is missing after \"{words[at - 1]}\".");
    }

    public float Number(string wanted = "a number") => ToNumber(Next(wanted));
    public SKPoint Point(string wanted = "a point") => ToPoint(Next(wanted));

    /// <summary>All words that are left.</summary>
    public string[] Rest()
    {
        string[] rest = words[at..];
        at = words.Length;
        return rest;
    }

    public static float ToNumber(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new FormatException($"\"{word}\" is not a number.");

    /// <summary>"x,y". Tables count up, the canvas counts down.</summary>
    public static SKPoint ToPoint(string word)
    {
        string[] both = word.Split(',');
        return both.Length == 2 ? new(ToNumber(both[0]), -ToNumber(both[1])) : throw new FormatException($"\"{word}\" is not a point x,y.");
    }

    /// <summary>Runs through the lines of a table without their comments; a mistake is reported with the table's name and the line's number.</summary>
    public static void ReadAll(string table, string text, Action<TableLine> read)
    {
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            var words = new TableLine(line.Split('#')[0].Trim());
            if (!words.More)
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
