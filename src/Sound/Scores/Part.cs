using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>A section of a tune: the bars of each player, and those of "chords" and "loud".</summary>
internal sealed class Part(BookLine line)
{
    private readonly Dictionary<string, List<Bar>> rows = [];
    private readonly HashSet<string> copied = [];

    /// <summary>Where it begins.</summary>
    public BookLine Line => line;

    public IEnumerable<string> Names => rows.Keys;

    public IReadOnlyList<Bar> this[string name] => rows.TryGetValue(name, out var bars) ? bars : [];

    /// <summary>Begins as another part; lines written here replace those of the same name.</summary>
    public static Part Copy(BookLine line, Part original)
    {
        var part = new Part(line);
        foreach (var (name, bars) in original.rows) part.rows[name] = bars;
        part.copied.UnionWith(part.rows.Keys);
        return part;
    }

    /// <summary>"lead | a4 - g - | f - - - |"; a second line of the same name goes on where the first one ended.</summary>
    public void Add(BookLine row)
    {
        int start = row.Text.IndexOf('|');
        string name = row.Text[..start].Trim();
        var bars = row.Text[(start + 1)..].TrimEnd(' ', '|').Split('|').Select(b => new Bar(row, b.Trim()));
        rows[name] = copied.Remove(name) || !rows.TryGetValue(name, out var before) ? [.. bars] : [.. before, .. bars];
    }
}
