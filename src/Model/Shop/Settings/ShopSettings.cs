using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

public sealed record ShopSettings : SettingsRecord
{
    [JsonPropertyName("sections"), MinLength(1)] public required References<ShopSection> Sections { get; init; }

    /// <summary>Lots of offers that are sold for money.</summary>
    [JsonPropertyName("offersIAPItems")] public required IReadOnlyList<string> OffersIAPItems { get; init; }
}
