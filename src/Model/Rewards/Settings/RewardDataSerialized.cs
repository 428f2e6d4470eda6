using System.Text.Json.Serialization;

namespace Kelthorn.Rewards;

/// <summary>A reward as settings write it.</summary>
/// <param name="ItemType">The number of the kind of item, resource, chest, gift, arrow, arena or world.</param>
/// <param name="ItemSubType">The item's number within its kind, or the amount.</param>
public readonly record struct RewardDataSerialized(
    RewardType RewardType, [property: JsonPropertyName("_itemType")] int ItemType, [property: JsonPropertyName("_itemSubType")] int ItemSubType);
