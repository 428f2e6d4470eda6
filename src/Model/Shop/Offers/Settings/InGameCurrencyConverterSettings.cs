using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>What things cost in the shop, in gems.</summary>
public sealed record InGameCurrencyConverterSettings : SettingsRecord
{
    public required IReadOnlyList<OfferResourceGemCost> ResourceToGemsCost { get; init; }

    public float ResourceToGems(OfferResourceType type, int count) => GetCost(type) * count;

    public float GemsToResource(float gems, OfferResourceType type) => gems / GetCost(type);

    public int ResourceToCoins(ResourceType type, int count) =>
        Math.Max(1, (int)MathF.Round(GemsToResource(ResourceToGems((OfferResourceType)type, count), OfferResourceType.Coins)));

    internal IReadOnlyList<float>? GetCosts(OfferResourceType type) => ResourceToGemsCost.FirstOrDefault(cost => cost.ResType == type)?.CostInGems;

    /// <summary>A gem for what has no price any more.</summary>
    private float GetCost(OfferResourceType type)
    {
        if (GetCosts(type) is not { } costs) return 1;
        int level = costs.Count > 1 && type.AsResource() is { } card && Upgrade.Find(card) is { } upgrade ? upgrade.Level : 1;
        return costs[Math.Clamp(level, 1, costs.Count) - 1];
    }
}

/// <param name="CostInGems">Of one; for cards by the level of what they improve, from the first on.</param>
public sealed record OfferResourceGemCost(OfferResourceType ResType, [property: MinLength(1)] IReadOnlyList<float> CostInGems);
