using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Shop;

/// <summary>What offers are like for players who spend about as much on them.</summary>
public sealed record SpendingCascade
{
    public required string Id { get; init; }

    /// <summary>Who spends more within the period belongs to the next one; null for the last.</summary>
    public float? MaxAmount { get; init; }

    /// <summary>Lots, one for each price.</summary>
    [MinLength(1)] public required IReadOnlyList<string> PossiblePurchases { get; init; }

    public required IReadOnlyList<OfferResourceType> AvailableResources { get; init; }

    /// <summary>What is in an offer, by its price. Who leaves one gets the next from the following pool, until he buys.</summary>
    [MinLength(1)] public required IReadOnlyList<IReadOnlyList<float>> AvailableMultiplierPools { get; init; }

    [Range(0.0, 1.0)] public required float ChanceOfSameMultiplierPool { get; init; }

    /// <summary>The basic offer that its chain begins with.</summary>
    public required string FirstOffer { get; init; }

    [MinLength(1)] public required IReadOnlyList<RewardDistributionOptions> RewardDistributionPools { get; init; }
}

/// <summary>Which shares of an offer's worth go into its main thing and into all others together.</summary>
public readonly record struct RewardDistributionOptions(float MainRewardRatio, float SecondaryRewardsRatio);
