using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

public sealed class OfferResourceData
{
    public OfferResourceType resType { get; set; } = OfferResourceType.None;

    public int count { get; set; }

    internal static OfferResourceData Of(OfferResource? thing) => thing is { } it ? new() { resType = it.ResType, count = it.Count } : new();

    /// <summary>Null for what the game no longer gives: nothing, gifts, or a chest of former days.</summary>
    internal IRewardItem? ToReward()
    {
        if (count <= 0) return null;
        if (resType.AsResource() is { } resource)
            return new ResourceRewardData(resource, count, SettingsProvider.GetResourceSettings().GetResourceRarity(resource)) { Source = ResourceGainSource.Offer };
        return resType.AsChest() is { } chest && SettingsProvider.GetChestSettings(chest) is not null
            ? new ChestRewardData(chest, count, RarityType.Normal) { Source = ChestGainSource.Offer } : null;
    }
}

internal static class OfferResourceTypeExtensions
{
    public static ResourceType? AsResource(this OfferResourceType type) => type < OfferResourceType.Chest1 && Enum.IsDefined((ResourceType)type) ? (ResourceType)type : null;

    public static ChestType? AsChest(this OfferResourceType type) =>
        type is >= OfferResourceType.Chest1 and < OfferResourceType.Gift1 && Enum.TryParse<ChestType>($"{type}", out var chest) ? chest : null;

    /// <summary>Cards are offered only for what the player has and can still improve.</summary>
    public static bool IsWanted(this OfferResourceType type) =>
        type.AsResource() is not { } card || card <= ResourceType.Dust || Progression.Upgrade.IsWanted(card);
}
