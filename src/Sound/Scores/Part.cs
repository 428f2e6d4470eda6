using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// A section of a tune, with a row of bars for each musician. The rows "chords" and "loud" contain the harmony and volume.
/// </summary>
internal sealed class Part(BookLine line)
{
    private readonly Dictionary<string, List<Bar>> rows = [];
    private readonly HashSet<string> copiedRows = [];       // rows that come from another section and can still be replaced

    /// <summary>Line that starts the section in the .tune file, used in error messages.</summary>
    public BookLine Line => line;

    /// <summary>Names of all rows: the section's musicians, and "chords" and "loud" if present.</summary>
    public IEnumerable<string> RowNames => rows.Keys;

    /// <summary>Gets the bars of a row, or an empty list if the section has no such row.</summary>
    public IReadOnlyList<Bar> this[string name] => rows.TryGetValue(name, out var bars) ? bars : [];

    /// <summary>Creates a section with the same rows as an existing one. Rows added later replace copied rows of the same name.</summary>
    public static Part Copy(BookLine line, Part original)
    {
        var part = new Part(line);
        foreach (var (name, bars) in original.rows) part.rows[name] = bars;
        part.copiedRows.UnionWith(part.rows.Keys);
        return part;
    }

    /// <summary>
    /// Adds a row of bars, such as "lead | a4 - g - | f - - - |". The bars continue an existing row, or replace a copied one.
    /// </summary>
    public void Add(BookLine row)
    {
        int start = row.Text.IndexOf('|');
        string name = row.Text[..start].Trim();
        var bars = row.Text[(start + 1)..].TrimEnd(' ', '|').Split('|').Select(b => new Bar(row, b.Trim()));
        bool isNew = copiedRows.Remove(name) || !rows.ContainsKey(name);
        rows[name] = isNew ? [.. bars] : [.. rows[name], .. bars];
    }
}
