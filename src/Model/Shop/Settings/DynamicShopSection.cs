using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>A shop section that is restocked at regular intervals.</summary>
public sealed record DynamicShopSection : ShopSection
{
    [JsonPropertyName("settings")] public required Reference<DynamicSectionSettings> Settings { get; init; }
}
