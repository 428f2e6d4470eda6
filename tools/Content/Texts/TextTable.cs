using System.Text;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>One language. Reads its file as the game does, and notes what the game or a spreadsheet would take amiss.</summary>
internal sealed class TextTable
{
    private readonly string place;

    public string Language { get; }

    /// <summary>By key; capitals make no difference.</summary>
    public Dictionary<string, (int Line, string Text)> Texts { get; } = new(StringComparer.OrdinalIgnoreCase);

    public List<Problem> Problems { get; } = [];

    public TextTable(string content, string language)
    {
        string file = PathOf(content, language);
        Language = language;
        place = $"content/{Path.GetRelativePath(content, file).Replace('\\', '/')}";
        byte[] bytes = File.ReadAllBytes(file);
        if (bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble)) Report(1, "starts with a byte order mark, which would become part of the first key");
        string[] lines = Encoding.UTF8.GetString(bytes).Split('\n');
        for (int i = 0; i < lines.Length; i++) Read(i + 1, lines[i]);
    }

    public static string PathOf(string content, string language) => Path.Combine(content, "Localization", $"Localization_table - {language}.csv");

    /// <summary>Where a text stands, for a problem that is found later.</summary>
    public Problem ProblemOf(string key, string text) => new($"{place}:{Texts[key].Line}", $"{key} {text}");

    public Problem Missing(string key) => new(place, $"{key} is missing");

    private void Report(int line, string problem) => Problems.Add(new($"{place}:{line}", problem));

    private void Read(int number, string line)
    {
        if (line.Contains('\r')) Report(number, "has a carriage return: end lines with a line feed alone");
        if (line.Contains('\uFFFD')) Report(number, "is not written in UTF-8");
        int comma = line.IndexOf(',');
        if (comma <= 0)
        {
            if (comma == 0 || (line != "" && !line.StartsWith("# "))) Report(number, $"is skipped by the game: {line}");
            return;
        }
        string key = line[..comma], value = line[(comma + 1)..];
        if (key.StartsWith('#')) Report(number, "a heading with a comma becomes a text");
        else if (key.Any(c => char.IsWhiteSpace(c) || c is '"' or '[' or ']')) Report(number, $"blank, quote or bracket in the key {key}");
        if (value.Contains('"') ? !IsQuoted(value) : value.Contains(','))
        {
            Report(number, $"{key}: put a text with commas or quotes between quotes, and write its own quotes twice");
        }
        if (!Texts.TryAdd(key, (number, Clean(value)))) Report(number, $"{key} is there twice; the game takes the first");
    }

    /// <summary>What the game makes of the part after the first comma.</summary>
    private static string Clean(string value)
    {
        int quote = value.IndexOf('"');
        if (quote >= 0) value = quote + 1 < value.Length ? value[(quote + 1)..^1] : "";
        return value.Replace("\"\"", "\"").Replace("<br>", "\n");
    }

    private static bool IsQuoted(string value) =>
        value.Length >= 2 && value[0] == '"' && value[^1] == '"' && !value[1..^1].Replace("\"\"", "").Contains('"');
}
