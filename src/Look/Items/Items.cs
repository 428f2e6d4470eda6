namespace Kelthorn.Look;

/// <summary>All items and emoji in the game.</summary>
public static class Items
{
    private static readonly Lazy<ItemTable> table = new(() => ItemTable.Load(LookContent.GetTablePath("items.txt")));

    /// <summary>All items except emoji, keyed by name, in the order of <c>content/Look/items.txt</c>.</summary>
    public static IReadOnlyDictionary<string, Item> All => table.Value.Items;

    public static IReadOnlyList<Emoji> Emoji => table.Value.Emoji;

    public static IEnumerable<Item> Of(ItemKind kind) => All.Values.Where(item => item.Kind == kind);

    /// <summary>Creates an item that isn't in the item table, for example to preview its shapes.</summary>
    /// <param name="name">Name of the item.</param>
    /// <param name="kind">Kind of the item.</param>
    /// <param name="definition">The item's shapes, in the syntax of the item table.</param>
    public static Item Create(string name, ItemKind kind, string definition) =>
        new(name, kind, 0, "", definition, [.. ItemTable.ReadCuts(definition.Split(' '), kind)]);
}
