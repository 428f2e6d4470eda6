using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Helper methods for shop items that contain upgrade cards.</summary>
internal static class Cards
{
    /// <summary>
    /// Returns the usable upgrade cards of the given rarity. A card is usable if the player owns the equipment that it upgrades, and that
    /// equipment isn't at its maximum level.
    /// </summary>
    public static List<ResourceType> FindUsable(ResourceSettings settings, RarityType rarity) =>
        [.. settings.Resources.Where(card => card.Rarity == rarity).Select(static card => card.Resource).Where(Upgrade.IsUsable)];

    /// <summary>Returns the level of the equipment that the given card upgrades, or 1 if the player doesn't own it.</summary>
    public static int GetLevel(ResourceType card) => Math.Max(1, Upgrade.Find(card)?.Level ?? 1);

    /// <summary>Returns the number of upgrade cards in a shop item.</summary>
    /// <param name="amounts">Amounts for each rarity and level.</param>
    /// <param name="rarity">Rarity of the cards.</param>
    /// <param name="level">Level of the equipment that the cards upgrade, at least 1.</param>
    public static int GetAmount(ResourceLotConfig amounts, RarityType rarity, int level) =>
        AtLevel(amounts.Config.Last(config => config.Rarity == rarity).Amount, level);

    /// <summary>
    /// Returns the value for the given level. The list starts with level 1, and its last entry also applies to all higher levels.
    /// </summary>
    public static int AtLevel(IReadOnlyList<int> values, int level) => values[Math.Min(level, values.Count) - 1];

    /// <summary>Creates a shop item that contains upgrade cards. The caller must set the price.</summary>
    public static ShopLot CreateLot(ResourceType card, ResourceSettings settings, ResourceLotConfig amounts) => new()
    {
        Id = $"{card}",
        DisplayName = $"resName_{card}",
        LotContent = $"{card}",
        Currency = "",
        Amount = $"{GetAmount(amounts, settings.GetResourceRarity(card), GetLevel(card))}",
        Price = "",
        ItemImage = settings.ResourceMap[card].Sprite,
        Progress = Upgrade.Find(card)?.NextLevel is { } next ? new(ProfileManager.GetResource(card), next.CorrespondingResourceCost) : null,
    };
}
