namespace Kelthorn.Tools.Economy.Model;

/// <summary>Something to wear, to stick on the flag or to say. RarityType null: nothing worn.</summary>
/// <param name="IsPresent">An event of the year brings it to everybody, and nothing else does.</param>
internal sealed record Item(CustomizeItemType Kind, int Number, string Name, RarityType? Rarity, bool HidesGlasses, bool HidesBeard, bool IsPresent)
{
    public static readonly Item[] All = [.. Read()];

    public static Item Of(string name) => All.First(i => i.Name == name);

    /// <summary>Can it fall out of a chest? Neither what everybody has nor what only a season or an event brings.</summary>
    public bool Drops => Rarity != null && Name != "BowSimple" && !Start.Items.Contains(Name) && !IsPresent && !Seasons.IsOnlyThere(this);

    private static IEnumerable<Item> Read()
    {
        using var reader = new StreamReader(typeof(Item).Assembly.GetManifestResourceStream("items.txt")!);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith('#')) continue;
            string[] words = line.Split(' ');
            string signs = words[3];
            RarityType? rarity = signs[0] == '-' ? null : (RarityType)"NREL".IndexOf(signs[0]);
            yield return new(Enum.Parse<CustomizeItemType>(words[0]), int.Parse(words[1]), words[2], rarity, signs.Contains('g'), signs.Contains('b'), signs.Contains('y'));
        }
    }
}
