namespace Kelthorn.Texts;

/// <summary>Reads the text table of a language. Each line contains a key, a comma and a text. Lines without a comma are skipped.</summary>
internal static class LocalizationTable
{
    public static Dictionary<string, string> Read(string table)
    {
        var texts = new Dictionary<string, string>();
        foreach (string line in table.Split('\n'))
        {
            int comma = line.IndexOf(',');
            if (comma > 0) texts.TryAdd(line[..comma].ToLowerInvariant(), Unquote(line[(comma + 1)..].TrimEnd('\r')));
        }
        return texts;
    }

    /// <summary>
    /// Removes the quotes around a text and decodes its escape sequences: two double quotes stand for one, and &lt;br&gt; stands for a line
    /// break.
    /// </summary>
    private static string Unquote(string text)
    {
        int quote = text.IndexOf('"');
        if (quote >= 0 && quote < text.Length - 1) text = text[(quote + 1)..^1];
        return text.Replace("\"\"", "\"").Replace("<br>", "\n");
    }
}
