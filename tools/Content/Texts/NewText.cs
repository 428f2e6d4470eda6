using Kelthorn.Texts;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>Adds a new text to the tables of all languages and to keys.csv.</summary>
/// <param name="content">Path of the content folder.</param>
/// <param name="keys">Path of keys.csv.</param>
public sealed class NewText(string content, string keys)
{
    private static readonly IEnumerable<LangType> languages = Enum.GetValues<LangType>().Except([LangType.None]);

    /// <summary>Adds a text directly after an existing one and gives both the same <see cref="Room"/>.</summary>
    /// <param name="key">Key of the new text.</param>
    /// <param name="after">Key of the existing text.</param>
    /// <param name="lines">One line per language, in any order, such as "Fr Une nouvelle flèche".</param>
    /// <returns>Descriptions of all mistakes in the input. If there are any, nothing is written.</returns>
    public IReadOnlyList<string> Add(string key, string after, IEnumerable<string> lines)
    {
        var (texts, wrong) = Read(lines);
        bool isValidKey = key != "" && key.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
        if (!isValidKey) wrong.Add($"{key} isn't a valid key: use only letters, digits and underscores");

        foreach (var table in languages.Select(language => new TextTable(content, $"{language}")))
        {
            if (table.Texts.ContainsKey(key)) wrong.Add($"{table.Language} already has {key}");
            if (!table.Texts.ContainsKey(after)) wrong.Add($"{table.Language} has no {after}");
        }
        if (wrong.Count > 0) return wrong;

        foreach (var (language, text) in texts) Insert(TextTable.PathOf(content, $"{language}"), after, _ => $"{key},{Quoted(text)}");
        Insert(keys, after, row => key + row[after.Length..]);
        return [];
    }

    private static (Dictionary<LangType, string> Texts, List<string> Wrong) Read(IEnumerable<string> lines)
    {
        var texts = new Dictionary<LangType, string>();
        var wrong = new List<string>();
        foreach (string line in lines.Select(static line => line.Trim()).Where(static line => line != ""))
        {
            string name = line.Split(' ')[0], text = line[name.Length..].Trim();
            if (!Enum.GetNames<LangType>().Contains(name) || name == nameof(LangType.None)) wrong.Add($"doesn't start with a language: {line}");
            else if (text == "") wrong.Add($"{name} has no text");
            else if (!texts.TryAdd(Enum.Parse<LangType>(name), text)) wrong.Add($"{name} appears twice");
        }
        wrong.AddRange(languages.Except(texts.Keys).Select(static language => $"{language} is missing"));
        return (texts, wrong);
    }

    /// <summary>Puts a text in double quotes if it contains commas or quotes.</summary>
    private static string Quoted(string text) => text.Contains(',') || text.Contains('"') ? $"\"{text.Replace("\"", "\"\"")}\"" : text;

    /// <summary>Inserts a line into a table, after the line of an existing key.</summary>
    /// <param name="file">Path of the table.</param>
    /// <param name="after">The existing key.</param>
    /// <param name="line">Creates the new line from the line of the existing key.</param>
    private static void Insert(string file, string after, Func<string, string> line)
    {
        var lines = File.ReadAllText(file).Split('\n').ToList();
        int at = lines.FindIndex(row => row.StartsWith($"{after},", StringComparison.OrdinalIgnoreCase));
        lines.Insert(at + 1, line(lines[at]));
        File.WriteAllText(file, string.Join('\n', lines));
    }
}
