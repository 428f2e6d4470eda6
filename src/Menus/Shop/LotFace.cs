using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Shop;

/// <summary>What the card of a lot shows.</summary>
/// <param name="Picture">Equal for all whose prize looks the same.</param>
/// <param name="Price">A text in place of a price, for what is free, taken or bought.</param>
/// <param name="Currency">Beside the price; null for none.</param>
internal sealed record LotFace(Prize Prize, string Picture, string Price, Icon? Currency)
{
    public LotProgress? Progress { get; init; }

    public ShownPrize Shown => new(Picture, Prize);

    /// <summary>It was bought or taken.</summary>
    public bool IsSold { get; init; }

    /// <summary>The next step: it costs nothing, or is just what the player needs.</summary>
    public bool IsGold { get; init; }

    /// <summary>He can't pay it.</summary>
    public bool IsFaint { get; init; }

    public static LotFace Of(ShopLot lot)
    {
        var (item, prize) = (lot.Contents[0], PrizeOf(lot));
        if (!lot.IsActive) return new(prize, item.RewardId, Localization.Get(lot.ReceivedForFree ? "lbl_shop_claimed" : "lbl_shop_purchased"), null) { IsSold = true };
        var (price, currency) = lot switch
        {
            IAPShopLot money => (ShopState.Store.GetPriceText(money.Money), ShopState.Store.Currency is { } own ? GamePictures.IconOf(own) : null),
            { Payment: { } payment } => (Letters.Number(lot.Cost), GamePictures.IconOf(payment)),
            _ => (Localization.Get(lot.Price), lot.NeedsAdvert ? Icon.Video : null),
        };
        return new(prize, item.RewardId, price, currency) { Progress = lot.Progress, IsGold = lot is { ReceivedForFree: true, NeedsAdvert: false } };
    }

    /// <summary>Heaps of currency grow with their price, whatever is in them.</summary>
    public static Prize PrizeOf(ShopLot lot)
    {
        var prize = RewardFace.PrizeOf(lot.Contents[0]);
        return GamePictures.FindHeap(lot.ItemImage.Split('/')[^1]) is { } heap ? prize with { Draw = heap } : prize;
    }
}
