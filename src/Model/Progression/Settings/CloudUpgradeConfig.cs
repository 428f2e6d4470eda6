using System.ComponentModel.DataAnnotations;
using Kelthorn.Rewards;

namespace Kelthorn.Progression;

/// <summary>Upgrade costs of all items, by rarity.</summary>
public sealed record CloudUpgradeConfig
{
    [MinLength(1)] public required IReadOnlyList<RarityUpgradeLevels> Rarities { get; init; }

    public RarityUpgradeLevels? GetRarityUpgradeData(RarityType rarity) => Rarities.FirstOrDefault(r => r.Rarity == rarity);
}

/// <summary>Upgrade costs for items of one rarity, with one entry per level.</summary>
public sealed record RarityUpgradeLevels(RarityType Rarity, IReadOnlyList<UpgradeLevel> Levels)
{
    /// <summary>Returns the cost of upgrading an item to the given level, or null if there is no such level.</summary>
    public UpgradeLevel? GetLevel(int level) => Levels.FirstOrDefault(step => step.Level == level);
}

/// <summary>Cost of upgrading an item by one level.</summary>
/// <param name="CoinsCost">Price in coins.</param>
/// <param name="CorrespondingResourceCost">Price in upgrade cards for this item.</param>
/// <param name="Level">Level of the item after the upgrade.</param>
public sealed record UpgradeLevel(int CoinsCost, int CorrespondingResourceCost, int Level);
