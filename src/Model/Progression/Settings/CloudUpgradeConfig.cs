using System.ComponentModel.DataAnnotations;
using Kelthorn.Rewards;

namespace Kelthorn.Progression;

/// <summary>What upgrades cost, by the rarity of what is improved.</summary>
public sealed record CloudUpgradeConfig
{
    [MinLength(1)] public required IReadOnlyList<RarityUpgradeLevels> Rarities { get; init; }

    public RarityUpgradeLevels? GetRarityUpgradeData(RarityType rarity) => Rarities.FirstOrDefault(r => r.Rarity == rarity);
}

public sealed record RarityUpgradeLevels(RarityType Rarity, IReadOnlyList<UpgradeLevel> Levels)
{
    public UpgradeLevel? GetLevel(int level) => Levels.FirstOrDefault(step => step.Level == level);
}

/// <summary>One step.</summary>
/// <param name="CorrespondingResourceCost">The thing's own cards.</param>
/// <param name="Level">What the step leads to.</param>
public sealed record UpgradeLevel(int CoinsCost, int CorrespondingResourceCost, int Level);
