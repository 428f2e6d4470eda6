using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>What is in a chest, sorted. Stays as it is for as long as the settings do.</summary>
internal sealed class ChestPool
{
    private readonly Dictionary<RarityType, ChestDrop[]> drops;

    public ChestPool(IReadOnlyList<ChestRewardItemData> items)
    {
        Items = items;
        drops = items.Select(static item => new ChestDrop(item, item.GetItemData())).Where(CanDrop)
            .GroupBy(static drop => drop.Entry.RarityType).ToDictionary(static same => same.Key, static same => same.ToArray());
    }

    public IReadOnlyList<ChestRewardItemData> Items { get; }

    /// <summary>What can come out of it by chance.</summary>
    public ChestDrop[] GetDrops(RarityType rarity) => drops.GetValueOrDefault(rarity) ?? [];

    /// <summary>Not what stands for wearing nothing, what everybody has, or what is to be had in another way only.</summary>
    private static bool CanDrop(ChestDrop drop) => drop.Entry.CustomizeType switch
    {
        CustomizeItemType.Dust => true,
        CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard => drop.Item.BaseType > 1,
        CustomizeItemType.Emoji or CustomizeItemType.Phrase => drop.Item.BaseType > 0 && drop.Item.LockedCode.Length == 0,
        _ => drop.Item.BaseType > 0,
    };
}

internal sealed record ChestDrop(ChestRewardItemData Entry, CustomizationItemData Item);
