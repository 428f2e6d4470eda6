using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Arrows;

/// <summary>One kind of arrow.</summary>
public sealed record CloudArrowType
{
    private IReadOnlyList<StatsUpgradeSettings>? stats;

    public required ArrowheadType ArrowType { get; init; }

    /// <summary>Normal, Rare or Epic.</summary>
    public required QuiverSlotType ArrowRarity { get; init; }

    /// <summary>Reported when its cards are won.</summary>
    public required AnalyticsEventType AnalyticsResourceEventName { get; init; }

    /// <summary>Two letters.</summary>
    public required string AnalyticsArrowId { get; init; }

    [MinLength(1)] public required IReadOnlyList<CloudArrowLevel> ArrowLevels { get; init; }

    /// <summary>The card that an upgrade costs.</summary>
    public required ResourceType UpgradeResource { get; init; }

    public required IReadOnlyList<string> StatUpgradeSettingsNames { get; init; }

    public int GetMaxLevel() => ArrowLevels.Count;

    public CloudArrowLevel? GetLevel(int level) => ArrowLevels.FirstOrDefault(l => l.Level == level);

    /// <summary>Arrows count their rarities from 1, all other things from 0.</summary>
    public RarityUpgradeLevels? GetUpgradeLevels() => ConfigProvider.GetCloudUpgradeConfig().GetRarityUpgradeData((RarityType)((int)ArrowRarity - 1));

    public UpgradeLevel? GetUpgradeLevel(int level) => GetUpgradeLevels()?.GetLevel(level);

    public IReadOnlyList<StatsUpgradeSettings> GetStatsUpgradeSettings() => stats ??= [.. StatUpgradeSettingsNames.Select(SettingsProvider.GetStatsUpgradeSettings)];
}
