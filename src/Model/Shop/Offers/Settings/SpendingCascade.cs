using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Shop;

/// <summary>Settings for the basic offers of players who spend a similar number of gems on offers.</summary>
public sealed record SpendingCascade
{
    public required string Id { get; init; }

    /// <summary>
    /// Maximum number of gems that a player in this cascade spends within a period, or null for the highest cascade. Players who spend more
    /// belong to the next one.
    /// </summary>
    public float? MaxAmount { get; init; }

    /// <summary>IDs of the products that an offer can be sold as, one for each price.</summary>
    [MinLength(1)] public required IReadOnlyList<string> PossiblePurchases { get; init; }

    /// <summary>Resources and chests that an offer can contain.</summary>
    public required IReadOnlyList<OfferResourceType> AvailableResources { get; init; }

    /// <summary>
    /// How many times its price the contents of an offer are worth, as several pools of possible factors. Players who ignore an offer can
    /// move on to the next pool. A purchase takes them back to the first one.
    /// </summary>
    [MinLength(1)] public required IReadOnlyList<IReadOnlyList<float>> AvailableMultiplierPools { get; init; }

    /// <summary>Probability, from 0 to 1, that a player who ignored an offer stays in the same multiplier pool.</summary>
    [Range(0.0, 1.0)] public required float ChanceOfSameMultiplierPool { get; init; }

    /// <summary>ID of the first basic offer that players get in this cascade.</summary>
    public required string FirstOffer { get; init; }

    [MinLength(1)] public required IReadOnlyList<RewardDistributionOptions> RewardDistributionPools { get; init; }
}

/// <summary>
/// How the value of an offer is divided between the main reward and the secondary rewards. Both values are fractions of the total.
/// </summary>
public readonly record struct RewardDistributionOptions(float MainRewardRatio, float SecondaryRewardsRatio);
