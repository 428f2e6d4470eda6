using System.Text.Json.Serialization;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;

namespace Kelthorn.Rewards;

/// <summary>A reward as settings write it.</summary>
/// <param name="ItemType">The number of the kind of item, resource, chest, gift, arrow, arena or world.</param>
/// <param name="ItemSubType">The item's number within its kind, or the amount.</param>
public readonly record struct RewardDataSerialized(
    RewardType RewardType, [property: JsonPropertyName("_itemType")] int ItemType, [property: JsonPropertyName("_itemSubType")] int ItemSubType)
{
    /// <summary>Null for an entry that gives nothing.</summary>
    public IRewardItem? ToRewardData() => RewardType switch
    {
        RewardType.Customize => new CustomizeRewardData((CustomizeItemType)ItemType, ItemSubType),
        RewardType.Resource => new ResourceRewardData((ResourceType)ItemType, ItemSubType, RarityType.Normal),
        RewardType.Chest => new ChestRewardData((ChestType)ItemType, ItemSubType, RarityType.Normal),
        RewardType.Gift => new GiftRewardData((GiftType)ItemType, 1, RarityType.Normal),
        RewardType.Arrow => new ArrowRewardData((ArrowheadType)ItemType, RarityType.Normal),
        RewardType.Arena => new ArenaRewardData(ItemType, RarityType.Normal),
        RewardType.Map => new MapRewardData((World)ItemType, RarityType.Normal),
        _ => null,
    };
}
