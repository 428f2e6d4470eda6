namespace Kelthorn.Tools.Economy.Files;

internal static class OfferFiles
{
    private static readonly int[] levels = [.. Enumerable.Range(1, Dials.Levels)];

    /// <summary>What is sold by the store: a product for each price, and one for each special offer.</summary>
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
            SecondaryPlaces = Offers.OtherThings,
            DurationsShort = Offers.ShortDurations,
            DurationsLong = Offers.LongDurations,
            DelaysShort = Offers.ShortDelays,
            DelaysLong = Offers.LongDelays,
            ChanceOfSamePool = Offers.ChanceToKeepPool,
            UpgradeCheckPeriodDays = Offers.UpDays,
            DowngradeCheckPeriodDays = Offers.DownDays,
            OfferCaptions = Offers.Titles,
        }),
        ("Meta/InGameCurrencyConverterSettings", new
        {
            ResourceToGemsCost = new[]
            {
                Cost(ResourceType.Coins, Offers.Worth(ResourceType.Coins, 1)), Cost(ResourceType.Keys, Offers.GemsPerKey), Cost(ResourceType.Dust, Offers.Worth(ResourceType.Dust, 1)),
            }.Concat(Thing.All.Select(t => t.Card).Order().Select(card => Cost(card, [.. levels.Select(l => Offers.Worth(card, l))])))
                .Concat(Stalls.Chests.Select(chest => Cost(chest, Offers.Worth(chest)))),
        }),
    ];

    private static object Cost(Enum type, params float[] gems) => new { ResType = type.ToString(), CostInGems = gems.Select(g => Math.Round(g, 6)) };

    private static object Describe(OfferTier tier) => new
    {
        Id = tier.Name,
        MaxAmount = tier.Limit,
        PossiblePurchases = tier.Prices.Select(ProductOf),
        AvailableResources = new[] { ResourceType.Coins, ResourceType.Dust }.Concat(tier.Cards).Select(r => r.ToString()).Concat(tier.Chests.Select(c => c.ToString())),
        AvailableMultiplierPools = Offers.Multipliers,
        ChanceOfSameMultiplierPool = Offers.ChanceToKeepPool,
        FirstOffer = tier.Name,
        RewardDistributionPools = Offers.Shares.Select(s => new { MainRewardRatio = s.Main, SecondaryRewardsRatio = s.Others }),
    };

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

    private static object Describe((ResourceType Kind, int Amount) thing) => new { ResType = thing.Kind, Count = thing.Amount };

    private static string[]? Name(SpecialOffer offer, CustomizeItemType kind) => offer.Item?.Kind == kind ? [offer.Item.Name] : null;

    private static string ProductOf(int price) => $"Offer{price}";

    private static string ProductOf(SpecialOffer offer) => $"Offer{offer.Name}";
}
