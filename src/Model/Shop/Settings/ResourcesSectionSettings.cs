using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Settings of the shop section that sells upgrade cards.</summary>
public sealed record ResourcesSectionSettings : DynamicSectionSettings
{
    [JsonPropertyName("resourceSettings")] public required Reference<ResourceSettings> ResourceSettings { get; init; }
    [JsonPropertyName("resourceLotConfig")] public required ResourceLotConfig ResourceLotConfig { get; init; }
    [JsonPropertyName("prices")] public required IReadOnlyList<ResourcePrice> Prices { get; init; }
    /// <summary>Possible combinations of card rarities. Each restock uses a different one.</summary>
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }
}

/// <summary>Price of a lot of upgrade cards, for one rarity.</summary>
/// <param name="Rarity">Rarity of the cards.</param>
/// <param name="Currency">Name of the resource that the cards cost.</param>
/// <param name="Prices">Price of a lot, for each level of the item that the cards upgrade, starting with level 1.</param>
public sealed record ResourcePrice(RarityType Rarity, string Currency, IReadOnlyList<int> Prices);
