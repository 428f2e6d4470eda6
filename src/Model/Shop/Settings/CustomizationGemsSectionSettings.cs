using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Shop;

/// <summary>Settings of the shop section that sells customization items for gems.</summary>
public sealed record CustomizationGemsSectionSettings : DynamicSectionSettings
{
    /// <summary>Rarities of the items for sale. Each block applies to one period.</summary>
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }

    /// <summary>
    /// Prefix of the text keys that describe an item's rarity. The rarity and the kind of item are added, as in "lbl_Rare_Hat".
    /// </summary>
    [JsonPropertyName("rarityLocalizationKey")] public required string RarityLocalizationKey { get; init; }
}
