namespace Kelthorn.Tools.Economy.Model;

/// <summary>A customisation item, such as a hat, a bow, a flag sticker or a chat phrase.</summary>
/// <param name="Kind">Kind of the item, such as a hat.</param>
/// <param name="Number">ID of the item within its kind.</param>
/// <param name="Name">Name of the item in the settings.</param>
/// <param name="Rarity">Rarity of the item, or null for entries such as "NoHat", which remove an item from the archer.</param>
/// <param name="HidesGlasses">Whether the item hides the archer's glasses.</param>
/// <param name="HidesBeard">Whether the item hides the archer's beard.</param>
/// <param name="IsEventPresent">Whether the item is available only as a present during a yearly event.</param>
internal sealed record CustomizationItem(
    CustomizeItemType Kind, int Number, string Name, RarityType? Rarity, bool HidesGlasses, bool HidesBeard, bool IsEventPresent)
{
    public static readonly CustomizationItem[] All = [.. Read()];

    public static CustomizationItem Of(string name) => All.First(i => i.Name == name);

    /// <summary>
    /// Whether the item can drop from chests. Excludes starting items and items that are exclusive to a season or an event.
    /// </summary>
    public bool CanDrop => Rarity != null && Name != "BowSimple" && !StartingInventory.Items.Contains(Name) && !IsEventPresent && !Seasons.IsExclusive(this);

    /// <summary>Reads all items from items.txt. The comments at the top of that file explain its format.</summary>
    private static IEnumerable<CustomizationItem> Read()
    {
        using var reader = new StreamReader(typeof(CustomizationItem).Assembly.GetManifestResourceStream("items.txt")!);
        while (reader.ReadLine() is { } line)
        {
            if (line.StartsWith('#')) continue;

            string[] words = line.Split(' ');
            string flags = words[3];
            RarityType? rarity = flags[0] == '-' ? null : (RarityType)"NREL".IndexOf(flags[0]);
            yield return new(
                Kind: Enum.Parse<CustomizeItemType>(words[0]),
                Number: int.Parse(words[1]),
                Name: words[2],
                rarity,
                HidesGlasses: flags.Contains('g'),
                HidesBeard: flags.Contains('b'),
                IsEventPresent: flags.Contains('y'));
        }
    }
}
