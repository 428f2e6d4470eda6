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

/// <summary>Prices of the upgrade cards of one rarity.</summary>
/// <param name="Rarity">Rarity of the cards.</param>
/// <param name="Currency">Name of the resource used as payment.</param>
/// <param name="Prices">Price of a shop item for each level of the equipment that the cards upgrade, starting with level 1.</param>
public sealed record ResourcePrice(RarityType Rarity, string Currency, IReadOnlyList<int> Prices);
