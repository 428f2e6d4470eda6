namespace Kelthorn.Look;

/// <summary>
/// Wearable items, bows, stickers, props and emoji, parsed from text. The format is explained at the top of <c>content/Look/items.txt</c>.
/// </summary>
public sealed class ItemTable
{
    /// <summary>Letters that stand for the rarities in the table, in ascending order: normal, rare, epic, legendary.</summary>
    private const string RarityLetters = "NREL";

    private readonly Dictionary<string, Item> items = [];
    private readonly List<Emoji> emoji = [];

    /// <summary>
    /// Words that define shapes shared by several items, keyed by name. "$1", "$2" and so on are placeholders for arguments.
    /// </summary>
    private readonly Dictionary<string, string[]> sharedShapes = [];

    /// <summary>Kind of the items in the section being parsed.</summary>
    private ItemKind kind;

    public ItemTable(string text, string name = "items") => TableLine.ReadAll(name, text, ReadLine);

    public IReadOnlyDictionary<string, Item> Items => items;

    public IReadOnlyList<Emoji> Emoji => emoji;

    public static ItemTable Load(string file) => new(File.ReadAllText(file), file);

    private void ReadLine(TableLine line)
    {
        string name = line.Next();
        if (name[0] == '[')
        {
            if (!Enum.TryParse(name.Trim('[', ']'), ignoreCase: true, out kind))
                throw new FormatException($"{name} is not a known kind of item.");
            return;
        }

        string rarity = line.Next("a rarity");
        if (rarity == "=")
        {
            sharedShapes[name] = line.Rest();
            return;
        }

        int rank = RarityLetters.IndexOf(rarity[0]);
        if (rank < 0)
            throw new FormatException($"\"{rarity}\" must start with one of the letters {RarityLetters}.");
        if (items.ContainsKey(name) || emoji.Exists(e => e.Name == name))
            throw new FormatException($"\"{name}\" is defined twice.");

        if (kind == ItemKind.Emoji)
            emoji.Add(new(name, rank, line, items));
        else
        {
            string[] words = line.Rest();
            items.Add(name, new(name, kind, rank, rarity[1..], string.Join(' ', words), [.. ReadCuts(Expand(words), kind)]));
        }
    }

    /// <summary>
    /// Replaces the names of shared shapes with their definitions. The words after a name are its arguments, which fill the placeholders.
    /// </summary>
    private string[] Expand(string[] words)
    {
        int at = Array.FindIndex(words, sharedShapes.ContainsKey);
        if (at < 0)
            return words;

        string[] line = sharedShapes[words[at]], arguments = words[(at + 1)..];
        int placeholderCount = line.Where(word => word[0] == '$').Select(word => word[1] - '0').DefaultIfEmpty().Max();
        if (arguments.Length < placeholderCount)
            throw new FormatException($"\"{words[at]}\" must be followed by {placeholderCount} value(s).");
        return [.. words[..at], .. Expand([.. line.Select(word => word[0] == '$' ? arguments[word[1] - '1'] : word), .. arguments[placeholderCount..]])];
    }

    /// <summary>Parses the shapes of an item from the words of its definition.</summary>
    internal static IEnumerable<Cut> ReadCuts(string[] words, ItemKind kind)
    {
        bool behind = words.Contains("O");                  // "O" stands for the head, and shapes before it lie behind the head
        Cut? cut = null;
        foreach (string word in words)
        {
            if (word is "/" or "+" or "-" or "O")
            {
                if (cut != null)
                    yield return cut;
                behind &= word != "O";
                cut = word == "O" ? null : new(word[0], behind, kind);
            }
            else
                (cut ??= new('/', behind, kind)).Read(word);
        }
        if (cut != null)
            yield return cut;
    }
}
