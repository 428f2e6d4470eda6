using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Arrows;

/// <summary>One kind of arrow.</summary>
public sealed record CloudArrowType : IValidatable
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

    /// <summary>What else the game has for each kind.</summary>
    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (ArrowLevels.Any(static level => level.ArrowheadParams is null)) yield return (nameof(ArrowLevels), $"have numbers that the game can't read: see {nameof(ArrowheadParams)}.{nameof(ArrowheadParams.KindOf)}");
        if (!Enum.IsDefined((ArrowKind)ArrowType)) yield return (nameof(ArrowType), $"isn't drawn: see {nameof(ArrowKind)}");
        if (!Enum.IsDefined(typeof(BadgeType), $"UpgArrow_{ArrowType}")) yield return (nameof(ArrowType), $"has no badge: see {nameof(BadgeType)}");
    }

    public int GetMaxLevel() => ArrowLevels.Count;

    public CloudArrowLevel? GetLevel(int level) => ArrowLevels.FirstOrDefault(l => l.Level == level);

    /// <summary>Arrows count their rarities from 1, all other things from 0.</summary>
    public RarityUpgradeLevels? GetUpgradeLevels() => ConfigProvider.GetCloudUpgradeConfig().GetRarityUpgradeData((RarityType)((int)ArrowRarity - 1));

    public UpgradeLevel? GetUpgradeLevel(int level) => GetUpgradeLevels()?.GetLevel(level);

    public IReadOnlyList<StatsUpgradeSettings> GetStatsUpgradeSettings() => stats ??= [.. StatUpgradeSettingsNames.Select(SettingsProvider.GetStatsUpgradeSettings)];
}
