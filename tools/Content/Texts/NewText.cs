using Kelthorn.Texts;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>Writes a new text into the tables of all languages, and its room into keys.csv.</summary>
/// <param name="keys">The file keys.csv.</param>
public sealed class NewText(string content, string keys)
{
    private static readonly IEnumerable<LangType> languages = Enum.GetValues<LangType>().Except([LangType.None]);

    /// <param name="after">A neighbour: the text comes behind it, and stands in the same room.</param>
    /// <param name="lines">One for each language, in any order: "Fr Une nouvelle flèche".</param>
    /// <returns>What is wrong; then nothing was written.</returns>
    public IReadOnlyList<string> Add(string key, string after, IEnumerable<string> lines)
    {
        var (texts, wrong) = Read(lines);
        if (key == "" || !key.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')) wrong.Add($"{key} is no key: take letters, digits and _");
        foreach (var table in languages.Select(language => new TextTable(content, $"{language}")))
        {
            if (table.Texts.ContainsKey(key)) wrong.Add($"{table.Language} has {key} already");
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
            if (!Enum.GetNames<LangType>().Contains(name) || name == nameof(LangType.None)) wrong.Add($"no language: {line}");
            else if (text == "") wrong.Add($"{name} has no text");
            else if (!texts.TryAdd(Enum.Parse<LangType>(name), text)) wrong.Add($"{name} is there twice");
        }
        wrong.AddRange(languages.Except(texts.Keys).Select(static language => $"{language} is missing"));
        return (texts, wrong);
    }

    private static string Quoted(string text) => text.Contains(',') || text.Contains('"') ? $"\"{text.Replace("\"", "\"\"")}\"" : text;

    private static void Insert(string file, string after, Func<string, string> line)
    {
        var lines = File.ReadAllText(file).Split('\n').ToList();
        int at = lines.FindIndex(row => row.StartsWith($"{after},", StringComparison.OrdinalIgnoreCase));
        lines.Insert(at + 1, line(lines[at]));
        File.WriteAllText(file, string.Join('\n', lines));
    }
}
