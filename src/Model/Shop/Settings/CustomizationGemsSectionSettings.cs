using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Shop;

/// <summary>Sells things to wear for gems.</summary>
public sealed record CustomizationGemsSectionSettings : DynamicSectionSettings
{
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }

    /// <summary>The name of a rarity behind it is a text.</summary>
    [JsonPropertyName("rarityLocalizationKey")] public required string RarityLocalizationKey { get; init; }
}
