using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Shop;

/// <summary>Sells things to wear for dust.</summary>
public sealed record CustomizationDustSectionSettings : DynamicSectionSettings
{
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }

    /// <summary>The name of a rarity behind it is a text.</summary>
    [JsonPropertyName("rarityLocalizationKey")] public required string RarityLocalizationKey { get; init; }
}
