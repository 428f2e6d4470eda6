using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Sections of the shop, from left to right, and the store products that offers are sold as.</summary>
public sealed record ShopSettings : SettingsRecord
{
    [JsonPropertyName("sections"), MinLength(1)] public required References<ShopSection> Sections { get; init; }

    [JsonPropertyName("offersIAPItems")] public required IReadOnlyList<OfferLot> OffersIAPItems { get; init; }

    public OfferLot? FindOfferLot(string product) => OffersIAPItems.FirstOrDefault(lot => lot.Product == product);
}
