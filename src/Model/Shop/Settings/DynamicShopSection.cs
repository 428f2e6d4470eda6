using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>Sells something new after a while.</summary>
public sealed record DynamicShopSection : ShopSection
{
    [JsonPropertyName("settings")] public required Reference<DynamicSectionSettings> Settings { get; init; }
}
