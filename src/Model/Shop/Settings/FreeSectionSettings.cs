using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Settings of the shop section that gives away small rewards.</summary>
public sealed record FreeSectionSettings : DynamicSectionSettings
{
    /// <summary>
    /// Quota for each type of reward, which determines how often it appears. The quotas are reset once all of them are used up. A shop item
    /// with upgrade cards counts as 1, and everything else counts by amount.
    /// </summary>
    [JsonPropertyName("itemsBlock")] public required FreeItemsBlock ItemsBlock { get; init; }

    /// <summary>Amount of each reward in a single shop item, before arena multipliers. Doesn't include upgrade cards.</summary>
    [JsonPropertyName("lotConfig")] public required IReadOnlyList<FreeItem> LotConfig { get; init; }

    /// <summary>Number of upgrade cards in a single shop item, by their rarity and the level of the equipment that they upgrade.</summary>
    [JsonPropertyName("resourceLotConfig")] public required ResourceLotConfig ResourceLotConfig { get; init; }
    [JsonPropertyName("resourceSettings")] public required Reference<ResourceSettings> ResourceSettings { get; init; }
    [JsonPropertyName("lotsInSection"), Range(1, 100)] public required int LotsInSection { get; init; }
    [JsonPropertyName("shopSprites")] public required Reference<ShopSprites> ShopSprites { get; init; }

    /// <summary>Text key of the label shown instead of a price.</summary>
    [JsonPropertyName("priceTextLocalizationKey"), TextKey] public required string PriceTextLocalizationKey { get; init; }
}

public sealed record FreeItemsBlock(IReadOnlyList<FreeItem> Items);

/// <summary>A type of reward that the shop gives away, with its quota or amount.</summary>
/// <param name="Type">Name of a currency, chest or gift. For upgrade cards, a rarity followed by "Res", such as "RareRes".</param>
/// <param name="Amount">
/// The quota in <see cref="FreeSectionSettings.ItemsBlock"/>, or the amount per shop item in <see cref="FreeSectionSettings.LotConfig"/>.
/// </param>
public sealed record FreeItem(string Type, [property: Range(0, 100000)] int Amount);
