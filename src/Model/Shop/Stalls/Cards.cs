using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Cards for upgrades, as the shop sells and gives them.</summary>
internal static class Cards
{
    /// <summary>Those of a rarity that the player can use.</summary>
    public static List<ResourceType> Find(ResourceSettings settings, RarityType rarity) =>
        [.. settings.Resources.Where(card => card.Rarity == rarity).Select(static card => card.Resource).Where(Upgrade.IsWanted)];

    /// <summary>Of what the cards improve, from 1.</summary>
    public static int GetLevel(ResourceType card) => Math.Max(1, Upgrade.Find(card)?.Level ?? 1);

    public static int GetAmount(ResourceLotConfig amounts, RarityType rarity, int level) => AtLevel(amounts.Config.Last(config => config.Rarity == rarity).Amount, level);

    public static int AtLevel(IReadOnlyList<int> values, int level) => values[Math.Min(level, values.Count) - 1];

    /// <summary>A lot without a price.</summary>
    public static ShopLot Make(ResourceType card, ResourceSettings settings, ResourceLotConfig amounts) => new()
    {
        Id = $"{card}",
        DisplayName = $"resName_{card}",
        LotContent = $"{card}",
        Currency = "",
        Amount = $"{GetAmount(amounts, settings.GetResourceRarity(card), GetLevel(card))}",
        Price = "",
        ItemImage = settings.ResourceMap[card].Sprite,
        Progress = Upgrade.Find(card)?.Next is { } next ? new(ProfileManager.GetResource(card), next.CorrespondingResourceCost) : null,
    };
}
