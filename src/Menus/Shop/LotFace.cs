using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Shop;

/// <summary>Everything that a shop item's card displays.</summary>
/// <param name="Prize">Image, name and rarity of the contents.</param>
/// <param name="PictureId">ID of the image. Shop items that look the same have the same ID and share a cached image.</param>
/// <param name="Price">The price, or a text such as "free" or "purchased".</param>
/// <param name="Currency">Icon next to the price, or null for none.</param>
internal sealed record LotFace(Prize Prize, string PictureId, string Price, Icon? Currency)
{
    public LotProgress? Progress { get; init; }

    public ShownPrize Shown => new(PictureId, Prize);

    /// <summary>Whether the player has already bought or claimed the item.</summary>
    public bool IsSold { get; init; }

    /// <summary>
    /// Whether the card is highlighted in gold as a recommendation. Used for free items, and for the smallest affordable item that covers
    /// what the player is missing.
    /// </summary>
    public bool IsGold { get; init; }

    /// <summary>Whether the card is greyed out because the player can't afford the item.</summary>
    public bool IsFaint { get; init; }

    public static LotFace Of(ShopLot lot)
    {
        var item = lot.Contents[0];
        var prize = GetPrize(lot);
        if (!lot.IsActive)
        {
            string status = Localization.Get(lot.ReceivedForFree ? "lbl_shop_claimed" : "lbl_shop_purchased");
            return new(prize, item.RewardId, status, Currency: null) { IsSold = true };
        }

        var (price, currency) = lot switch
        {
            IAPShopLot money => (ShopState.Store.GetPriceText(money.StorePrice), ShopState.Store.Currency is { } own ? GamePictures.IconOf(own) : null),
            { Payment: { } payment } => (Letters.FormatNumber(lot.Cost), GamePictures.IconOf(payment)),
            _ => (Localization.Get(lot.Price), lot.NeedsAdvert ? Icon.Video : null),
        };
        return new(prize, item.RewardId, price, currency) { Progress = lot.Progress, IsGold = lot is { ReceivedForFree: true, NeedsAdvert: false } };
    }

    /// <summary>
    /// Returns the image, name and rarity of a shop item's contents. A currency is shown as a heap, whose size depends on the item's
    /// settings rather than the amount.
    /// </summary>
    public static Prize GetPrize(ShopLot lot)
    {
        var prize = RewardFace.PrizeOf(lot.Contents[0]);
        return GamePictures.FindHeap(lot.ItemImage.Split('/')[^1]) is { } heap ? prize with { Draw = heap } : prize;
    }
}
