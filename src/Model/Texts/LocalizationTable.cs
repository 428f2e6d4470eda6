namespace Kelthorn.Texts;

/// <summary>Reads a language's table: a key, a comma and a text on each line; headings have no comma.</summary>
internal static class LocalizationTable
{
    public static Dictionary<string, string> Read(string table)
    {
        var texts = new Dictionary<string, string>();
        foreach (string line in table.Split('\n'))
        {
            int comma = line.IndexOf(',');
            if (comma > 0) texts.TryAdd(line[..comma].ToLowerInvariant(), Clean(line[(comma + 1)..].TrimEnd('\r')));
        }
        return texts;
    }

    /// <summary>A text that has commas stands between double quotes, and its own ones are doubled.</summary>
    private static string Clean(string text)
    {
        int quote = text.IndexOf('"');
        if (quote >= 0 && quote < text.Length - 1) text = text[(quote + 1)..^1];
        return text.Replace("\"\"", "\"").Replace("<br>", "\n");
    }
}
