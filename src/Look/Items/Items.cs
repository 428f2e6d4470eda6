namespace Kelthorn.Look;

/// <summary>Everything that players collect and show.</summary>
public static class Items
{
    private static readonly Lazy<ItemTable> table = new(() => ItemTable.Load(LookContent.Table("items.txt")));

    /// <summary>By their names in content/Look/items.txt, in its order.</summary>
    public static IReadOnlyDictionary<string, Item> All => table.Value.Items;

    public static IReadOnlyList<Emoji> Emoji => table.Value.Emoji;

    public static IEnumerable<Item> Of(ItemKind kind) => All.Values.Where(item => item.Kind == kind);

    /// <summary>An item from a line that is not in the table, to try it out.</summary>
    public static Item Make(string name, ItemKind kind, string line) =>
        new(name, kind, 0, "", line, [.. ItemTable.Cuts(line.Split(' '), kind)]);
}
