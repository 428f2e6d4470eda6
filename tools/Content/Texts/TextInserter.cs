using Kelthorn.Texts;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>Adds a new text to the text tables of all languages and to keys.csv.</summary>
/// <param name="content">Path of the content folder.</param>
/// <param name="keysFile">Path of keys.csv.</param>
public sealed class TextInserter(string content, string keysFile)
{
    private static readonly IEnumerable<LangType> languages = Enum.GetValues<LangType>().Except([LangType.None]);

    /// <summary>
    /// Adds a new text directly after an existing one, with the same <see cref="Room"/> (the space available on the screen).
    /// </summary>
    /// <param name="key">Key of the new text.</param>
    /// <param name="existingKey">Key of the existing text.</param>
    /// <param name="lines">
    /// One line per language, in any order. Each consists of a language and the text, as in "Fr Une nouvelle flèche".
    /// </param>
    /// <returns>Descriptions of all errors in the input. If there are any, nothing is written.</returns>
    public IReadOnlyList<string> Add(string key, string existingKey, IEnumerable<string> lines)
    {
        var (texts, errors) = Read(lines);
        bool isValidKey = key != "" && key.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
        if (!isValidKey) errors.Add($"{key} isn't a valid key: use only letters, digits and underscores");

        foreach (var table in languages.Select(language => new TextTable(content, $"{language}")))
        {
            if (table.Texts.ContainsKey(key)) errors.Add($"{table.Language} already has {key}");
            if (!table.Texts.ContainsKey(existingKey)) errors.Add($"{table.Language} has no {existingKey}");
        }
        if (errors.Count > 0) return errors;

        foreach (var (language, text) in texts) Insert(TextTable.PathOf(content, $"{language}"), existingKey, _ => $"{key},{Quoted(text)}");
        Insert(keysFile, existingKey, row => key + row[existingKey.Length..]);
        return [];
    }

    private static (Dictionary<LangType, string> Texts, List<string> Wrong) Read(IEnumerable<string> lines)
    {
        var texts = new Dictionary<LangType, string>();
        var errors = new List<string>();
        foreach (string line in lines.Select(static line => line.Trim()).Where(static line => line != ""))
        {
            string name = line.Split(' ')[0], text = line[name.Length..].Trim();
            if (!Enum.GetNames<LangType>().Contains(name) || name == nameof(LangType.None))
                errors.Add($"doesn't start with a language: {line}");
            else if (text == "") errors.Add($"{name} has no text");
            else if (!texts.TryAdd(Enum.Parse<LangType>(name), text)) errors.Add($"{name} appears twice");
        }
        errors.AddRange(languages.Except(texts.Keys).Select(static language => $"{language} is missing"));
        return (texts, errors);
    }

    /// <summary>
    /// Formats a text for a CSV file: if it contains commas or quotes, puts it in double quotes and doubles the quotes within it.
    /// </summary>
    private static string Quoted(string text) => text.Contains(',') || text.Contains('"') ? $"\"{text.Replace("\"", "\"\"")}\"" : text;

    /// <summary>Inserts a line into a CSV file, directly after the line with the given key.</summary>
    /// <param name="file">Path of the CSV file.</param>
    /// <param name="existingKey">Key of the line to insert after.</param>
    /// <param name="createLine">Receives the line with the existing key and returns the new line.</param>
    private static void Insert(string file, string existingKey, Func<string, string> createLine)
    {
        var lines = File.ReadAllText(file).Split('\n').ToList();
        int index = lines.FindIndex(row => row.StartsWith($"{existingKey},", StringComparison.OrdinalIgnoreCase));
        lines.Insert(index + 1, createLine(lines[index]));
        File.WriteAllText(file, string.Join('\n', lines));
    }
}
