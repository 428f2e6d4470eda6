namespace Kelthorn.Tools.Economy.Model;

/// <summary>Offers for somebody who spends so much on them.</summary>
/// <param name="Limit">Gems in seven days of play; null for all who spend more.</param>
/// <param name="Rarest">Of the cards in them.</param>
internal sealed record OfferTier(string Name, int? Limit, int[] Prices, RarityType Rarest, params ChestType[] Chests)
{
    public IEnumerable<ResourceType> Cards => Thing.All.Where(t => t.Rarity <= Rarest).OrderBy(t => t.Card).Select(t => t.Card);
}

/// <summary>An offer that somebody has thought out.</summary>
/// <param name="Hours">Null: it stays until it is bought.</param>
internal sealed record SpecialOffer(string Name, string Title, int Price, int? Hours, Item? Item, params (ResourceType Kind, int Amount)[] Others);

/// <summary>Several things for fewer gems than they cost in the shop. They come and go, so that there is something to look forward to, and nothing to live on.</summary>
internal static class Offers
{
    public const float CoinsPerGem = 15;

    /// <summary>As old players were paid for theirs.</summary>
    public const int GemsPerKey = 2;

    /// <summary>Days of play after which more spending counts, and over which it is added up.</summary>
    public const int UpDays = 1, DownDays = 7;

    /// <summary>To stay with the shorter or longer times, and with the poorer or better worth, for one more offer.</summary>
    public const float ChanceToKeepPool = 0.5f;

    public static readonly OfferTier[] Tiers =
    [
        new("Small", 60, [20, 30], RarityType.Rare),
        new("Middle", 200, [40, 60], RarityType.Epic, ChestType.Chest1),
        new("Large", null, [100, 150], RarityType.Legendary, ChestType.Chest1, ChestType.Chest2),
    ];

    /// <summary>What is in them, by their price. Whoever leaves one gets a better one next.</summary>
    public static readonly float[][] Multipliers = [[1.1f, 1.15f], [1.15f, 1.2f]];

    /// <summary>Of the worth: the main thing, and all others together.</summary>
    public static readonly (float Main, float Others)[] Shares = [(0.6f, 0.4f), (0.5f, 0.5f)];

    public static readonly int[] OtherThings = [2, 3];

    // Hours that they stay, and hours without one
    public static readonly int[] ShortDurations = [24, 36], LongDurations = [48, 72], ShortDelays = [48, 72], LongDelays = [96, 120];

    public static readonly string[] Titles = ["lbl_offer_packed", "lbl_offer_found", "lbl_offer_shelf", "lbl_offer_string"];

    /// <summary>One of the two begins the first chain. Both are far better than all that follow.</summary>
    public static readonly SpecialOffer[] First =
    [
        new("StartSticker", "lbl_offer_start", 20, 48, Item.Of("StickerFire"), (ResourceType.Coins, 300)),
        new("StartHat", "lbl_offer_start", 30, 48, Item.Of("HatRobinhood"), (ResourceType.Coins, 300)),
    ];

    public static readonly SpecialOffer[] Special =
    [
        new("Hand", "lbl_offer_hand", 60, null, Item.Of("BowSpy"), (ResourceType.YewStave, 5)),
        new("Quiver", "lbl_offer_quiver", 50, null, null, (ResourceType.Lens, 6), (ResourceType.Feather, 15), (ResourceType.Thorn, 15), (ResourceType.Coins, 300)),
    ];

    /// <summary>Gems that one of it costs in the shop.</summary>
    /// <param name="level">Of what the card improves.</param>
    public static float Worth(ResourceType kind, int level)
    {
        if (kind == ResourceType.Coins) return 1 / CoinsPerGem;
        if (kind == ResourceType.Dust) return (float)Prices.Gems[0] / Prices.Dust[0];
        RarityType rarity = Thing.Of(kind)!.Rarity;
        var (currency, price) = Stalls.LotPrice(rarity, level);
        return price / (currency == ResourceType.Coins ? CoinsPerGem : 1) / Stalls.LotCards(rarity, level);
    }

    public static float Worth(ChestType chest) => Chests.All[chest]._PriceInShop;
}
