using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Progression;

public sealed record UpgradeDataSettings : SettingsRecord
{
    public required UpgradeItemType Type { get; init; }

    /// <summary>The first is the card that an upgrade costs.</summary>
    [JsonPropertyName("_resources"), Length(1, 3)] public required IReadOnlyList<ResourceType> Resources { get; init; }

    /// <summary>Chooses the table of costs.</summary>
    [JsonPropertyName("_rarity")] public required RarityType Rarity { get; init; }

    [JsonPropertyName("_Stats")] public required References<StatsUpgradeSettings> Stats { get; init; }

    /// <summary>Reported when its cards are won.</summary>
    [JsonPropertyName("analyticsEventName")] public required AnalyticsEventType AnalyticsEventName { get; init; }

    public RarityUpgradeLevels? GetUpgradeLevels() => ConfigProvider.GetCloudUpgradeConfig().GetRarityUpgradeData(Rarity);
}
