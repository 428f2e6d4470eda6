using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

public sealed record ShopSprites : SettingsRecord
{
    [JsonPropertyName("upgradeSprites")] public required IReadOnlyList<ShopUpgradeSprite> UpgradeSprites { get; init; }
    [JsonPropertyName("resourceSprites")] public required IReadOnlyList<ResourceShopSprite> ResourceSprites { get; init; }
}

public sealed record ShopUpgradeSprite(UpgradeItemType Item, [property: SpriteName] string Image);

public sealed record ResourceShopSprite(ResourceType Resource, [property: SpriteName] string Image);
