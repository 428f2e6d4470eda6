using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Shop;

/// <summary>A spending tier, which defines the basic offers for players who spend similar amounts.</summary>
public sealed record SpendingCascade
{
    public required string Id { get; init; }

    /// <summary>
    /// Upper limit of this tier, in gems spent on offers within <see cref="InGameOfferManagerSettings.DowngradeCheckPeriodDays"/>. Null for
    /// the highest tier.
    /// </summary>
    public float? MaxAmount { get; init; }

    /// <summary>IDs of the store products that an offer can be sold as, one for each possible price.</summary>
    [MinLength(1)] public required IReadOnlyList<string> PossiblePurchases { get; init; }

    /// <summary>Resources and chests that an offer can contain.</summary>
    public required IReadOnlyList<OfferResourceType> AvailableResources { get; init; }

    /// <summary>
    /// Pools of possible value multipliers. A multiplier of 3 means that the contents of an offer are worth three times its price. Ignoring
    /// an offer can move the player to the next pool, and buying one returns them to the first.
    /// </summary>
    [MinLength(1)] public required IReadOnlyList<IReadOnlyList<float>> AvailableMultiplierPools { get; init; }

    /// <summary>Probability, from 0 to 1, that a player who ignored an offer stays in the same multiplier pool.</summary>
    [Range(0.0, 1.0)] public required float ChanceOfSameMultiplierPool { get; init; }

    /// <summary>ID of the first basic offer for players who move to this tier.</summary>
    public required string FirstOffer { get; init; }

    [MinLength(1)] public required IReadOnlyList<RewardDistributionOptions> RewardDistributionPools { get; init; }
}

/// <summary>How an offer's value is split between the main reward and the secondary rewards, as fractions of the total.</summary>
public readonly record struct RewardDistributionOptions(float MainRewardRatio, float SecondaryRewardsRatio);
