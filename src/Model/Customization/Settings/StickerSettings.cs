using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Customization;

public sealed record StickerSettings : CustomizationItemSettings<StickerData, StickerType>
{
    [JsonPropertyName("stickers"), MinLength(1)] public required IReadOnlyList<StickerData> Stickers { get; init; }

    [JsonIgnore] public IReadOnlyList<StickerData> StickerDefaultOrder => GetItems();

    protected override IReadOnlyList<StickerData> All => Stickers;

    public StickerData GetSticker(StickerType type) => Find(type);

    public IReadOnlyList<StickerData> GetStickersByRarity(RarityType rarity) => GetItems(rarity);
}

public sealed record StickerData : CustomizationItemData<StickerType>
{
    public override CustomizeItemType CustomizationItemType => CustomizeItemType.Sticker;
}
