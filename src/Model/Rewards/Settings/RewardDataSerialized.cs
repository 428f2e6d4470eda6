using System.Text.Json.Serialization;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;

namespace Kelthorn.Rewards;

/// <summary>A reward as stored in the settings.</summary>
/// <param name="RewardType">Kind of reward.</param>
/// <param name="ItemType">ID of the resource, chest, gift, arrow, arena, world or customisation item type.</param>
/// <param name="ItemSubType">
/// Amount of the resource, number of chests, or ID of the customisation item within its type. Unused for other rewards.
/// </param>
public readonly record struct RewardDataSerialized(
    RewardType RewardType, [property: JsonPropertyName("_itemType")] int ItemType, [property: JsonPropertyName("_itemSubType")] int ItemSubType)
{
    /// <summary>Creates the reward, or returns null if the kind of reward is None or Emoji.</summary>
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
