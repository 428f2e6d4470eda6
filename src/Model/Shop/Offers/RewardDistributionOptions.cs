namespace Kelthorn.Shop;

/// <summary>Which shares of an offer's value go into its main resource and into all others together. At most 1 in all.</summary>
public sealed class RewardDistributionOptions
{
    public float mainRewardRatio { get; set; }

    public float secondaryRewardsRatio { get; set; }
}
