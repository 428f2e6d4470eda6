using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;

namespace Kelthorn.Arrows;

/// <summary>Settings of one arrow type.</summary>
public sealed record CloudArrowType : IValidatable
{
    private IReadOnlyList<StatsUpgradeSettings>? stats;

    public required ArrowheadType ArrowType { get; init; }

    /// <summary>Rarity of the arrow: Normal, Rare or Epic.</summary>
    public required QuiverSlotType ArrowRarity { get; init; }

    /// <summary>Analytics event sent when the player receives upgrade cards for this arrow.</summary>
    public required AnalyticsEventType AnalyticsResourceEventName { get; init; }

    /// <summary>Two-letter ID of the arrow in analytics, such as "fi".</summary>
    public required string AnalyticsArrowId { get; init; }

    [MinLength(1)] public required IReadOnlyList<CloudArrowLevel> ArrowLevels { get; init; }

    /// <summary>The type of card needed to upgrade this arrow.</summary>
    public required ResourceType UpgradeResource { get; init; }

    /// <summary>Names of the settings files for the stats shown on the upgrade page.</summary>
    public required IReadOnlyList<string> StatUpgradeSettingsNames { get; init; }

    /// <summary>Checks that the game has parameters, a drawing and a badge for this arrow type.</summary>
    public IEnumerable<(string Property, string Problem)> Validate()
    {
        if (ArrowLevels.Any(static level => level.ArrowheadParams is null))
            {
                yield return (
                    nameof(ArrowLevels),
                    $"have parameters that the game can't read: see {nameof(ArrowheadParams)}.{nameof(ArrowheadParams.GetOtherType)}");
            }

        if (!Enum.IsDefined((ArrowKind)ArrowType))
            yield return (nameof(ArrowType), $"isn't drawn: see {nameof(ArrowKind)}");

        if (!Enum.IsDefined(typeof(BadgeType), $"UpgArrow_{ArrowType}"))
            yield return (nameof(ArrowType), $"has no badge: see {nameof(BadgeType)}");
    }

    public int GetMaxLevel() => ArrowLevels.Count;

    public CloudArrowLevel? GetLevel(int level) => ArrowLevels.FirstOrDefault(l => l.Level == level);

    /// <summary>Returns the upgrade levels and their costs, which depend on the arrow's rarity.</summary>
    public RarityUpgradeLevels? GetUpgradeLevels()
    {
        // QuiverSlotType counts the rarities from 1, RarityType from 0.
        var rarity = (RarityType)((int)ArrowRarity - 1);
        return ConfigProvider.GetCloudUpgradeConfig().GetRarityUpgradeData(rarity);
    }

    public UpgradeLevel? GetUpgradeLevel(int level) => GetUpgradeLevels()?.GetLevel(level);

    public IReadOnlyList<StatsUpgradeSettings> GetStatsUpgradeSettings() =>
        stats ??= [.. StatUpgradeSettingsNames.Select(SettingsProvider.GetStatsUpgradeSettings)];
}
