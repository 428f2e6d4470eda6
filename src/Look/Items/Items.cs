namespace Kelthorn.Look;

/// <summary>content/Look/items.txt, read once.</summary>
public static class Items
{
    public static readonly List<Emoji> Emoji = [];
    public static readonly Dictionary<string, Item> All = Read(LookContent.Table("items.txt"));

    public static IEnumerable<Item> Of(ItemKind kind) => All.Values.Where(i => i.Kind == kind);

    public static Item Make(string name, ItemKind kind, string line) => new(name, kind, 0, "", line, [.. Cuts(line.Split(' '), kind)]);

    private static Dictionary<string, Item> Read(string file)
    {
        var all = new Dictionary<string, Item>();
        var families = new Dictionary<string, string[]>();
        ItemKind kind = default;
        int number = 0;
        foreach (string raw in File.ReadLines(file))
        {
            number++;
            string[] words = raw.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try
            {
                if (words[0][0] == '[') kind = Enum.Parse<ItemKind>(words[0].Trim('[', ']'), ignoreCase: true);
                else if (words[1] == "=") families.Add(words[0], words[2..]);
                else if (kind == ItemKind.Emoji) Emoji.Add(new(words[0], "NREL".IndexOf(words[1][0]), words[2], Look.Emoji.Read(words[3..])));
                else all.Add(words[0], new(words[0], kind, "NREL".IndexOf(words[1][0]), words[1][1..], string.Join(' ', words[2..]), [.. Cuts(Expand(words[2..], families), kind)]));
            }
            catch (Exception e) { throw new FormatException($"{file}, line {number}: {e.Message}", e); }
        }
        return all;
    }

    /// <summary>A family is a line with gaps: $1 stands for the first word after its name.</summary>
    private static string[] Expand(string[] words, Dictionary<string, string[]> families)
    {
        int at = Array.FindIndex(words, families.ContainsKey);
        if (at < 0) return words;
        string[] line = families[words[at]], own = words[(at + 1)..];
        int gaps = line.Where(w => w[0] == '$').Select(w => w[1] - '0').DefaultIfEmpty().Max();
        return [.. words[..at], .. Expand([.. line.Select(w => w[0] == '$' ? own[w[1] - '1'] : w), .. own[gaps..]], families)];
    }

    private static IEnumerable<Cut> Cuts(string[] words, ItemKind kind)
    {
        bool behind = words.Contains("O");                  // O is the head: what stands before it lies behind the head
        Cut? cut = null;
        foreach (string w in words)
        {
            if (w is "/" or "+" or "-" or "O")
            {
                if (cut != null) yield return cut;
                if (w == "O") behind = false;
                cut = w == "O" ? null : new(w[0], behind, kind);
            }
            else (cut ??= new('/', behind, kind)).Read(w);
        }
        if (cut != null) yield return cut;
    }
}
