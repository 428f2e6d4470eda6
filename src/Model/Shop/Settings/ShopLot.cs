using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Shop;

/// <summary>A thing for sale.</summary>
public sealed record ShopLot
{
    [JsonPropertyName("id")] public required string Id { get; init; }
    [TextKey] public required string DisplayName { get; init; }

    /// <summary>A resource, an item, a gift or a chest, by its name.</summary>
    public required string LotContent { get; init; }

    public required ShopLotType Type { get; init; }

    /// <summary>The resource that it costs; empty for what is free.</summary>
    public required string Currency { get; init; }

    public required string Amount { get; init; }
    public required string Price { get; init; }
    [SpriteName] public required string ItemBackground { get; init; }
    [SpriteName] public required string ItemImage { get; init; }
}
