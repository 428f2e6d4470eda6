namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for offers, including their prices.</summary>
internal static class OfferFiles
{
    private static readonly int[] levels = [.. Enumerable.Range(1, Tuning.MaxLevel)];

    /// <summary>
    /// Store products that offers are sold as: one for each price of the random offers, and one for each offer with fixed contents.
    /// </summary>
    public static IEnumerable<object> Lots =>
    [
        .. Offers.Tiers.SelectMany(t => t.Prices).Select(price => new { Product = ProductOf(price), Price = price }),
        .. Offers.First.Concat(Offers.Special).Select(o => new { Product = ProductOf(o), o.Price }),
    ];

    public static IEnumerable<(string, object)> All() =>
    [
        ("Offers/InGameOfferManagerSettings", new
        {
            Cascades = Offers.Tiers.Select(Describe),
            FirstPayAbilityCheckOffers = Offers.First.Select(o => Describe(o, next: Offers.Tiers[0].Name)),
            BasicOffers = Offers.Tiers.Select(t => new
            {
                Id = t.Name,
                IfBoughtNextAbstractOfferMetadata = t.Name,
                IfNotBoughtNextAbstractOfferMetadata = t.Name,
                Cascade = t.Name,
            }),
            SpecialOffers = Offers.Special.Select(o => Describe(o, next: null)),
            SecondaryPlaces = Offers.OtherItemCounts,
            DurationsShort = Offers.ShortDurations,
            DurationsLong = Offers.LongDurations,
            DelaysShort = Offers.ShortDelays,
            DelaysLong = Offers.LongDelays,
            ChanceOfSamePool = Offers.ChanceToKeepPool,
            UpgradeCheckPeriodDays = Offers.UpgradeCheckDays,
            DowngradeCheckPeriodDays = Offers.DowngradeCheckDays,
            OfferCaptions = Offers.Titles,
        }),
        ("Meta/InGameCurrencyConverterSettings", new
        {
            ResourceToGemsCost = (object[])
            [
                Cost(ResourceType.Coins, Offers.GetGemValue(ResourceType.Coins, 1)),
                Cost(ResourceType.Keys, Offers.GemsPerKey),
                Cost(ResourceType.Dust, Offers.GetGemValue(ResourceType.Dust, 1)),
                .. Upgradable.All.Select(t => t.Card).Order().Select(card => Cost(card, [.. levels.Select(l => Offers.GetGemValue(card, l))])),
                .. ShopSections.Chests.Select(chest => Cost(chest, Offers.GetGemValue(chest))),
            ],
        }),
    ];

    /// <summary>Creates the settings entry for the gem value of a resource or chest.</summary>
    /// <param name="type">The resource or chest.</param>
    /// <param name="gems">Value of a single unit, in gems. For an upgrade card, one value for each level.</param>
    private static object Cost(Enum type, params float[] gems) => new { ResType = type.ToString(), CostInGems = gems.Select(g => Math.Round(g, 6)) };

    private static object Describe(OfferTier tier) => new
    {
        Id = tier.Name,
        MaxAmount = tier.MaxSpent,
        PossiblePurchases = tier.Prices.Select(ProductOf),
        AvailableResources = (string[])
        [
            .. new[] { ResourceType.Coins, ResourceType.Dust }.Concat(tier.Cards).Select(r => r.ToString()),
            .. tier.Chests.Select(c => c.ToString()),
        ],
        AvailableMultiplierPools = Offers.Multipliers,
        ChanceOfSameMultiplierPool = Offers.ChanceToKeepPool,
        FirstOffer = tier.Name,
        RewardDistributionPools = Offers.ValueShares.Select(s => new { MainRewardRatio = s.Main, SecondaryRewardsRatio = s.Others }),
    };

    /// <summary>Creates the settings of an offer with fixed contents.</summary>
    /// <param name="offer">The offer.</param>
    /// <param name="next">Name of the next offer after this one, or null if there is none.</param>
    private static object Describe(SpecialOffer offer, string? next) => new
    {
        Id = offer.Name,
        IfBoughtNextAbstractOfferMetadata = next,
        IfNotBoughtNextAbstractOfferMetadata = next,
        PurchaseData = ProductOf(offer),
        MainResource = offer.Item == null ? Describe(offer.Others[0]) : null,
        SecondaryResources = offer.Others.Skip(offer.Item == null ? 1 : 0).Select(Describe),
        Bows = Name(offer, CustomizeItemType.Bow),
        Hats = Name(offer, CustomizeItemType.Hat),
        Stickers = Name(offer, CustomizeItemType.Sticker),
        Endless = offer.Hours == null,
        Duration = offer.Hours ?? 0,
        Delay = Offers.ShortDelays[0],
        OfferCaption = offer.Title,
    };

    private static object Describe((ResourceType Kind, int Amount) item) => new { ResType = item.Kind, Count = item.Amount };

    /// <summary>
    /// Returns an array with the name of the offer's customisation item, or null if the offer has no item of the given kind.
    /// </summary>
    private static string[]? Name(SpecialOffer offer, CustomizeItemType kind) => offer.Item?.Kind == kind ? [offer.Item.Name] : null;

    private static string ProductOf(int price) => $"Offer{price}";

    private static string ProductOf(SpecialOffer offer) => $"Offer{offer.Name}";
}
