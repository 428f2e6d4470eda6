namespace Kelthorn.Tools.Economy.Model;

/// <summary>A spending tier. Players get the random offers of the tier that matches the number of gems they spend on offers.</summary>
/// <param name="Name">Name of the tier in the settings.</param>
/// <param name="MaxSpent">
/// Upper limit of the tier, in gems spent on offers within <see cref="Offers.DowngradeCheckDays"/>. Null for the highest tier.
/// </param>
/// <param name="Prices">Possible prices of an offer, in gems.</param>
/// <param name="MaxRarity">Highest rarity of the upgrade cards that an offer can contain.</param>
/// <param name="Chests">Chests that an offer can contain.</param>
internal sealed record OfferTier(string Name, int? MaxSpent, int[] Prices, RarityType MaxRarity, params ChestType[] Chests)
{
    /// <summary>Upgrade cards that an offer can contain.</summary>
    public IEnumerable<ResourceType> Cards => Upgradable.All.Where(t => t.Rarity <= MaxRarity).OrderBy(t => t.Card).Select(t => t.Card);
}

/// <summary>An offer with fixed contents, unlike the random offers of an <see cref="OfferTier"/>.</summary>
/// <param name="Name">Name of the offer in the settings.</param>
/// <param name="Title">Text key of the title.</param>
/// <param name="Price">Price in gems.</param>
/// <param name="Hours">Duration of the offer in hours, or null if it stays available until the player buys it.</param>
/// <param name="Item">Customisation item in the offer, or null for none.</param>
/// <param name="Others">Resources in the offer.</param>
internal sealed record SpecialOffer(string Name, string Title, int Price, int? Hours, CustomizationItem? Item, params (ResourceType Kind, int Amount)[] Others);

/// <summary>
/// Offers, which are discounted bundles of several items. They aren't always available, so players look forward to them but don't depend on
/// them.
/// </summary>
internal static class Offers
{
    /// <summary>Value of a gem, in coins.</summary>
    public const float CoinsPerGem = 15;

    /// <summary>Value of a key, in gems. Players who still have keys from older versions can exchange them at this rate.</summary>
    public const int GemsPerKey = 2;

    /// <summary>
    /// Interval between checks for moving a player up to a higher <see cref="OfferTier"/> (spending tier), in days played.
    /// </summary>
    public const int UpgradeCheckDays = 1;

    /// <summary>
    /// Interval between checks for moving a player down to a lower <see cref="OfferTier"/> (spending tier), in days played. Each check also
    /// resets the amount spent to 0.
    /// </summary>
    public const int DowngradeCheckDays = 7;

    /// <summary>
    /// Probability that an offer uses the same pool of possible values as the previous one. There are two pools each for the duration, the
    /// pause after the offer and the discount.
    /// </summary>
    public const float ChanceToKeepPool = 0.5f;

    public static readonly OfferTier[] Tiers =
    [
        new("Small", 60, [20, 30], RarityType.Rare),
        new("Middle", 200, [40, 60], RarityType.Epic, ChestType.Chest1),
        new("Large", null, [100, 150], RarityType.Legendary, ChestType.Chest1, ChestType.Chest2),
    ];

    /// <summary>
    /// Possible values of an offer's contents as a multiple of its price, in two pools. If a player ignores an offer, the next one can use
    /// the second pool, which is more generous.
    /// </summary>
    public static readonly float[][] Multipliers = [[1.1f, 1.15f], [1.15f, 1.2f]];

    /// <summary>
    /// Possible ways to split an offer's value between its main item and all other items together, as fractions of the total.
    /// </summary>
    public static readonly (float Main, float Others)[] ValueShares = [(0.6f, 0.4f), (0.5f, 0.5f)];

    /// <summary>Possible numbers of secondary items in an offer, in addition to the main item.</summary>
    public static readonly int[] OtherItemCounts = [2, 3];

    /// <summary>Possible durations of short and long offers, in hours.</summary>
    public static readonly int[] ShortDurations = [24, 36], LongDurations = [48, 72];

    /// <summary>Possible short and long pauses between two offers, in hours.</summary>
    public static readonly int[] ShortDelays = [48, 72], LongDelays = [96, 120];

    /// <summary>Text keys of the titles for random offers. Each title must suit any contents.</summary>
    public static readonly string[] Titles = ["lbl_offer_packed", "lbl_offer_found", "lbl_offer_shelf", "lbl_offer_string"];

    /// <summary>Candidates for a new player's first offer. Both are much better value than any later offer.</summary>
    public static readonly SpecialOffer[] First =
    [
        new("StartSticker", "lbl_offer_start", 20, 48, CustomizationItem.Of("StickerFire"), (ResourceType.Coins, 300)),
        new("StartHat", "lbl_offer_start", 30, 48, CustomizationItem.Of("HatRobinhood"), (ResourceType.Coins, 300)),
    ];

    /// <summary>Special offers that run alongside the regular ones. Each can be bought only once.</summary>
    public static readonly SpecialOffer[] Special =
    [
        new("Hand", "lbl_offer_hand", 60, null, CustomizationItem.Of("BowSpy"), (ResourceType.YewStave, 5)),
        new("Quiver", "lbl_offer_quiver", 50, null, null,
            (ResourceType.Lens, 6), (ResourceType.Feather, 15), (ResourceType.Thorn, 15), (ResourceType.Coins, 300)),
    ];

    /// <summary>Returns the value of one unit of a resource in gems, based on shop prices.</summary>
    /// <param name="kind">Coins, dust or an upgrade card.</param>
    /// <param name="level">Current level of the item that the card upgrades. Ignored for coins and dust.</param>
    public static float GetGemValue(ResourceType kind, int level)
    {
        if (kind == ResourceType.Coins) return 1 / CoinsPerGem;
        if (kind == ResourceType.Dust) return (float)CustomizationPrices.Gems[0] / CustomizationPrices.Dust[0];

        RarityType rarity = Upgradable.Of(kind)!.Rarity;
        var (currency, price) = ShopSections.LotPrice(rarity, level);
        float gems = currency == ResourceType.Coins ? price / CoinsPerGem : price;
        return gems / ShopSections.CardsPerLot(rarity, level);
    }

    /// <summary>Returns the shop price of a chest, in gems.</summary>
    public static float GetGemValue(ChestType chest) => Chests.All[chest]._PriceInShop;
}
