using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Progression;

/// <summary>Upgrade settings for an item other than an arrow, such as the bow.</summary>
public sealed record UpgradeDataSettings : SettingsRecord
{
    public required UpgradeItemType Type { get; init; }

    /// <summary>Types of upgrade cards for this item. Only the first type is used to pay for upgrades.</summary>
    [JsonPropertyName("_resources"), Length(1, 3)] public required IReadOnlyList<ResourceType> Resources { get; init; }

    /// <summary>Rarity of the item, which determines the cost of its upgrades.</summary>
    [JsonPropertyName("_rarity")] public required RarityType Rarity { get; init; }

    [JsonPropertyName("_Stats")] public required References<StatsUpgradeSettings> Stats { get; init; }

    /// <summary>Analytics event sent when the player wins upgrade cards for this item.</summary>
    [JsonPropertyName("analyticsEventName")] public required AnalyticsEventType AnalyticsEventName { get; init; }

    public RarityUpgradeLevels? GetUpgradeLevels() => ConfigProvider.GetCloudUpgradeConfig().GetRarityUpgradeData(Rarity);
}
