using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>A resource or type of chest in an offer, and its amount.</summary>
public sealed class OfferResourceData
{
    public OfferResourceType resType { get; set; } = OfferResourceType.None;

    public int count { get; set; }

    internal static OfferResourceData Of(OfferResource? resource) => resource is { } value ? new() { resType = value.ResType, count = value.Count } : new();

    /// <summary>
    /// Creates the reward for the player. Returns null if there is none, for example because an old save contains a chest that no longer
    /// exists.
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
    /// Whether the player can use a resource. Upgrade cards are only useful for gear that the player owns and can still upgrade.
    /// </summary>
    public static bool IsUseful(this OfferResourceType type) =>
        type.AsResource() is not { } card || card <= ResourceType.Dust || Progression.Upgrade.IsUsable(card);
}
