using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Gives small things away.</summary>
public sealed record FreeSectionSettings : DynamicSectionSettings
{
    /// <summary>How often each lot comes before all begin anew.</summary>
    [JsonPropertyName("itemsBlock")] public required FreeItemsBlock ItemsBlock { get; init; }

    [JsonPropertyName("lotConfig")] public required IReadOnlyList<FreeItem> LotConfig { get; init; }
    [JsonPropertyName("resourceLotConfig")] public required ResourceLotConfig ResourceLotConfig { get; init; }
    [JsonPropertyName("resourceSettings")] public required Reference<ResourceSettings> ResourceSettings { get; init; }
    [JsonPropertyName("lotsInSection"), Range(1, 100)] public required int LotsInSection { get; init; }
    [JsonPropertyName("shopSprites")] public required Reference<ShopSprites> ShopSprites { get; init; }
    [JsonPropertyName("priceTextLocalizationKey"), TextKey] public required string PriceTextLocalizationKey { get; init; }
}

public sealed record FreeItemsBlock(IReadOnlyList<FreeItem> Items);

/// <param name="Type">A resource or chest; or a rarity and "Res" for cards.</param>
public sealed record FreeItem(string Type, [property: Range(0, 100000)] int Amount);
