/*
 * Collects rows of text and lays them out only in Build, which measures every cell first because
 * the borders and padding depend on the widest ones. Build changes nothing, so rows can be added
 * afterwards and the table built again.
 */
using System.Text;

namespace Morvek.Common;

/// <summary>Builds a text table for the log. Each column is as wide as its longest cell.</summary>
public sealed class LogTableBuilder(IReadOnlyList<string> headers, string title = "")
{
    private const string Line = "---------------";

    private readonly List<string[]> rows = [];

    public LogTableBuilder(IReadOnlyList<string> headers, IReadOnlyDictionary<string, object?> entries) : this(headers) => AddRows(entries);

    public LogTableBuilder(IReadOnlyList<string> headers, IReadOnlyDictionary<string, string> entries) : this(headers) => AddRows(entries);

    /// <summary>
    /// Keeps the array itself, so later changes to it show up in the table.
    /// </summary>
    public void AddRow(params string[] cells) => rows.Add(cells);

    public void AddRows(IReadOnlyDictionary<string, object?> entries)
    {
        foreach (var (key, value) in entries) AddRow(key, value?.ToString() ?? "");
    }

    public void AddRows(IReadOnlyDictionary<string, string>? entries)
    {
        if (entries is null) return;
        foreach (var (key, value) in entries) AddRow(key, value);
    }

    public string Build()
    {
        // Also protects rows.Max below, which throws on an empty list. Title and headers are left
        // out here.
        if (rows.Count == 0) return $"{Line}\n|Data empty|\n{Line}\n";

        // A row may have more cells than there are headers; the missing headers are then blank.
        int columns = Math.Max(headers.Count, rows.Max(row => row.Length));
        string[][] all = [[.. headers], .. rows];
        int[] widths = [.. Enumerable.Range(0, columns).Select(column => all.Max(row => Cell(row, column).Length))];
        // Each column takes its width plus 3 for "| " and the trailing space, and the last "|"
        // adds 1: widths 6 and 4 give 17.
        string border = new('-', widths.Sum() + 3 * columns + 1);

        var text = new StringBuilder();
        if (title != "") text.Append(title).Append('\n');
        text.Append(border).Append('\n');
        foreach (string[] row in all)
        {
            for (int column = 0; column < columns; column++) text.Append("| ").Append(Cell(row, column).PadRight(widths[column])).Append(' ');
            text.Append("|\n").Append(border).Append('\n');
        }
        return text.ToString();
    }

    /// <summary>
    /// Treats missing cells as empty, so short rows still line up.
    /// </summary>
    private static string Cell(string[] row, int column) => column < row.Length ? row[column] : "";
}
