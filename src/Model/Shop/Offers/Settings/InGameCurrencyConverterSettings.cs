using System.ComponentModel.DataAnnotations;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Gem values of resources, upgrade cards and chests, used to convert between them.</summary>
public sealed record InGameCurrencyConverterSettings : SettingsRecord
{
    public required IReadOnlyList<OfferResourceGemCost> ResourceToGemsCost { get; init; }

    public float ResourceToGems(OfferResourceType type, int count) => GetCost(type) * count;

    public float GemsToResource(float gems, OfferResourceType type) => gems / GetCost(type);

    public int ResourceToCoins(ResourceType type, int count) =>
        Math.Max(1, (int)MathF.Round(GemsToResource(ResourceToGems((OfferResourceType)type, count), OfferResourceType.Coins)));

    internal IReadOnlyList<float>? GetCosts(OfferResourceType type) => ResourceToGemsCost.FirstOrDefault(cost => cost.ResType == type)?.CostInGems;

    /// <summary>Returns the gem value of a single unit, or 1 if the settings have none.</summary>
    private float GetCost(OfferResourceType type)
    {
        if (GetCosts(type) is not { } costs) return 1;
        int level = costs.Count > 1 && type.AsResource() is { } card && Upgrade.Find(card) is { } upgrade ? upgrade.Level : 1;
        return costs[Math.Clamp(level, 1, costs.Count) - 1];
    }
}

/// <summary>Gem value of a resource, upgrade card or chest.</summary>
/// <param name="ResType">The resource, upgrade card or chest.</param>
/// <param name="CostInGems">
/// Value of a single unit, in gems. An upgrade card can have several values, one for each level of the item that it upgrades, starting with
/// level 1.
/// </param>
public sealed record OfferResourceGemCost(OfferResourceType ResType, [property: MinLength(1)] IReadOnlyList<float> CostInGems);
