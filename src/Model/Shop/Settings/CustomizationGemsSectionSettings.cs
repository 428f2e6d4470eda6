using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Shop;

/// <summary>Settings of the shop section that sells customisation items for gems.</summary>
public sealed record CustomizationGemsSectionSettings : DynamicSectionSettings
{
    /// <summary>Possible combinations of item rarities. Each restock uses a different one.</summary>
    [JsonPropertyName("blocks"), MinLength(1)] public required IReadOnlyList<RarityContainer> Blocks { get; init; }

    /// <summary>Prefix of the text keys that describe an item's rarity. With "lbl_", the key for a rare hat is "lbl_Rare_Hat".</summary>
    [JsonPropertyName("rarityLocalizationKey")] public required string RarityLocalizationKey { get; init; }
}
