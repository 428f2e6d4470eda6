using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>Images of the currencies that the shop gives away.</summary>
public sealed record ShopSprites : SettingsRecord
{
    [JsonPropertyName("resourceSprites")] public required IReadOnlyList<ResourceShopSprite> ResourceSprites { get; init; }
}

public sealed record ResourceShopSprite(ResourceType Resource, [property: SpriteName] string Image);
