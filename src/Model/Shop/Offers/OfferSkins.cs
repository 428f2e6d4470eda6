using Kelthorn.Customization;

namespace Kelthorn.Shop;

/// <summary>Combines an offer's separate lists of bows, hats and other customisation items into a single list.</summary>
internal static class OfferSkins
{
    public static IEnumerable<SkinObject> Of(
        IEnumerable<BowType>? bows,
        IEnumerable<HatType>? hats,
        IEnumerable<GlassesType>? glasses,
        IEnumerable<BeardType>? beards,
        IEnumerable<StickerType>? stickers) =>
    [
        .. (bows ?? []).Select(static bow => new SkinObject(CustomizeItemType.Bow, (int)bow)),
        .. (hats ?? []).Select(static hat => new SkinObject(CustomizeItemType.Hat, (int)hat)),
        .. (glasses ?? []).Select(static glasses => new SkinObject(CustomizeItemType.Glasses, (int)glasses)),
        .. (beards ?? []).Select(static beard => new SkinObject(CustomizeItemType.Beard, (int)beard)),
        .. (stickers ?? []).Select(static sticker => new SkinObject(CustomizeItemType.Sticker, (int)sticker)),
    ];
}
