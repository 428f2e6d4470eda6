using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Sells cards.</summary>
public sealed record ResourcesSectionSettings : DynamicSectionSettings
{
    [JsonPropertyName("resourceSettings")] public required Reference<ResourceSettings> ResourceSettings { get; init; }
    [JsonPropertyName("resourceLotConfig")] public required ResourceLotConfig ResourceLotConfig { get; init; }
    [JsonPropertyName("prices")] public required IReadOnlyList<ResourcePrice> Prices { get; init; }
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }
}

/// <param name="Prices">By the level of what the cards improve, from the first on.</param>
public sealed record ResourcePrice(RarityType Rarity, string Currency, IReadOnlyList<int> Prices);
