using System.Text;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// All texts of one language. Parses the text table in the same way as the game, and reports lines that the game or a spreadsheet would
/// misread.
/// </summary>
internal sealed class TextTable
{
    /// <summary>Path of the text table, relative to the repository root.</summary>
    private readonly string relativePath;

    public string Language { get; }

    /// <summary>Texts and their line numbers, keyed by text key. Keys aren't case-sensitive.</summary>
    public Dictionary<string, (int Line, string Text)> Texts { get; } = new(StringComparer.OrdinalIgnoreCase);

    public List<Problem> Problems { get; } = [];

    public TextTable(string content, string language)
    {
        string file = PathOf(content, language);
        Language = language;
        relativePath = $"content/{Path.GetRelativePath(content, file).Replace('\\', '/')}";

        byte[] bytes = File.ReadAllBytes(file);
        if (bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble))
            Report(1, "starts with a byte order mark, which would become part of the first key");
        string[] lines = Encoding.UTF8.GetString(bytes).Split('\n');
        for (int i = 0; i < lines.Length; i++) Read(i + 1, lines[i]);
    }

    /// <summary>Returns the path of a language's text table.</summary>
    /// <param name="content">Path of the content folder.</param>
    /// <param name="language">Name of a <see cref="Kelthorn.Texts.LangType"/>.</param>
    public static string PathOf(string content, string language) => Path.Combine(content, "Localization", $"Localization_table - {language}.csv");

    /// <summary>Creates a problem that points to the line of an existing text.</summary>
    public Problem CreateProblem(string key, string text) => new($"{relativePath}:{Texts[key].Line}", $"{key} {text}");

    /// <summary>Creates a problem for a text key that is missing in this language.</summary>
    public Problem CreateMissingProblem(string key) => new(relativePath, $"{key} is missing");

    private void Report(int line, string problem) => Problems.Add(new($"{relativePath}:{line}", problem));

    private void Read(int number, string line)
    {
        if (line.Contains('\r')) Report(number, "contains a carriage return: end lines with a line feed only");
        if (line.Contains('\uFFFD')) Report(number, "isn't valid UTF-8");
        int comma = line.IndexOf(',');
        if (comma <= 0)
        {
            bool isIgnoredOnPurpose = line == "" || line.StartsWith("# ");
            if (comma == 0 || !isIgnoredOnPurpose) Report(number, $"is skipped by the game: {line}");
            return;
        }

        string key = line[..comma];
        string value = line[(comma + 1)..];
        if (key.StartsWith('#')) Report(number, "is a heading with a comma, which the game reads as a text");
        else if (key.Any(c => char.IsWhiteSpace(c) || c is '"' or '[' or ']'))
            Report(number, $"has a space, quote or bracket in the key {key}");

        bool isQuotedCorrectly = value.Contains('"') ? IsQuoted(value) : !value.Contains(',');
        if (!isQuotedCorrectly)
        {
            Report(number, $"{key}: put a text with commas or quotes in double quotes, and double the quotes within it");
        }
        if (!Texts.TryAdd(key, (number, Clean(value))))
            Report(number, $"{key} appears twice; the game uses the first text");
    }

    /// <summary>Converts the value after a line's first comma into the text that the game displays.</summary>
    private static string Clean(string value)
    {
        int quote = value.IndexOf('"');
        if (quote >= 0) value = quote + 1 < value.Length ? value[(quote + 1)..^1] : "";
        return value.Replace("\"\"", "\"").Replace("<br>", "\n");
    }

    /// <summary>Returns whether a value is in double quotes, with all quotes inside it doubled.</summary>
    private static bool IsQuoted(string value) =>
        value.Length >= 2 && value[0] == '"' && value[^1] == '"' && !value[1..^1].Replace("\"\"", "").Contains('"');
}
