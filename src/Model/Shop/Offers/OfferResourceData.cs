using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>An amount of a resource, or a number of chests, in an offer.</summary>
public sealed class OfferResourceData
{
    public OfferResourceType resType { get; set; } = OfferResourceType.None;

    public int count { get; set; }

    internal static OfferResourceData Of(OfferResource? resource) => resource is { } value ? new() { resType = value.ResType, count = value.Count } : new();

    /// <summary>
    /// Returns the reward that the player receives, or null if there is none. An old save can contain chests that no longer exist, for
    /// example.
    /// </summary>
    internal IRewardItem? ToReward()
    {
        if (count <= 0) return null;
        if (resType.AsResource() is { } resource)
        {
            var rarity = SettingsProvider.GetResourceSettings().GetResourceRarity(resource);
            return new ResourceRewardData(resource, count, rarity) { Source = ResourceGainSource.Offer };
        }
        if (resType.AsChest() is { } chest && SettingsProvider.GetChestSettings(chest) is not null)
            return new ChestRewardData(chest, count, RarityType.Normal) { Source = ChestGainSource.Offer };
        return null;
    }
}

internal static class OfferResourceTypeExtensions
{
    public static ResourceType? AsResource(this OfferResourceType type) =>
        type < OfferResourceType.Chest1 && Enum.IsDefined((ResourceType)type) ? (ResourceType)type : null;

    public static ChestType? AsChest(this OfferResourceType type) =>
        type is >= OfferResourceType.Chest1 and < OfferResourceType.Gift1 && Enum.TryParse<ChestType>($"{type}", out var chest) ? chest : null;

    /// <summary>
    /// Whether the player can use a resource. Upgrade cards are only useful for gear that the player has and can still improve.
    /// </summary>
    public static bool IsUseful(this OfferResourceType type) =>
        type.AsResource() is not { } card || card <= ResourceType.Dust || Progression.Upgrade.IsUsable(card);
}
