using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>The items that can be drawn from a chest, grouped by rarity.</summary>
internal sealed class ChestPool
{
    private readonly Dictionary<RarityType, ChestDrop[]> drops;

    public ChestPool(IReadOnlyList<ChestRewardItemData> items)
    {
        Items = items;
        drops = items.Select(static item => new ChestDrop(item, item.GetItemData())).Where(CanDrop)
            .GroupBy(static drop => drop.Entry.RarityType).ToDictionary(static same => same.Key, static same => same.ToArray());
    }

    /// <summary>All items in the chest's settings, including those that can't be drawn.</summary>
    public IReadOnlyList<ChestRewardItemData> Items { get; }

    /// <summary>Returns the items of the given rarity that the chest can drop.</summary>
    public ChestDrop[] GetDrops(RarityType rarity) => drops.GetValueOrDefault(rarity) ?? [];

    /// <summary>
    /// Whether an item can be drawn. Excludes entries such as "no hat", items that every player has, and emojis and phrases that are
    /// unlocked in another way.
    /// </summary>
    private static bool CanDrop(ChestDrop drop) => drop.Entry.CustomizeType switch
    {
        CustomizeItemType.Dust => true,
        CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard => drop.Item.BaseType > 1,
        CustomizeItemType.Emoji or CustomizeItemType.Phrase => drop.Item.BaseType > 0 && drop.Item.LockedCode.Length == 0,
        _ => drop.Item.BaseType > 0,
    };
}

/// <summary>An item that can be drawn from a chest.</summary>
/// <param name="Entry">The item's entry in the chest settings.</param>
/// <param name="Item">The item itself.</param>
internal sealed record ChestDrop(ChestRewardItemData Entry, CustomizationItemData Item);
