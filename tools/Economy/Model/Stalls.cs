namespace Kelthorn.Tools.Economy.Model;

/// <param name="Quota">How much of it one round of draws may give.</param>
/// <param name="Lot">How much one lot gives.</param>
internal sealed record FreeItem(string Type, int Quota, int Lot);

/// <summary>A pack in the shop: what it gives and what it costs.</summary>
internal sealed record Pack(int Amount, int Price);

/// <summary>Free lots every day, cards for coins, looks for dust and gems. Nothing that decides a duel is sold only here.</summary>
internal static class Stalls
{
    // When lots change. 20 hours: whoever comes in the evening need not watch the clock.
    public const float FreeHours = 20, CardHours = 20, ChestHours = 24, LookHours = 48;

    public const int FreeLots = 4;
    public static readonly FreeItem[] Free =
    [
        new("NormalRes", 5, 1), new("RareRes", 3, 1), new("EpicRes", 1, 1),
        new("Coins", 160, 40), new("Gems", 10, 5), new("Dust", 45, 15), new("Chest1", 1, 1),
    ];

    // What lies there on one day; after the last the order is drawn anew.
    public static readonly RarityType[][] CardBlocks =
    [
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Epic],
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Legendary],
    ];
    public static readonly RarityType[][] DustBlocks =
    [
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare],
        [RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Epic],
        [RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Legendary],
    ];
    public static readonly RarityType[][] GemsBlocks =
    [
        [RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Epic],
        [RarityType.Rare, RarityType.Rare, RarityType.Epic, RarityType.Legendary],
    ];

    /// <summary>For whoever is short of a few coins; too dear to live on.</summary>
    public static readonly Pack[] Coins = [new(150, 10), new(800, 50), new(2500, 150), new(9000, 500)];

    /// <summary>For coins, not for money: a use for them when everything is improved. Nobody gets rich by changing back and forth.</summary>
    public static readonly Pack[] Gems = [new(10, 2500), new(40, 9500), new(100, 23000), new(250, 55000)];

    public static readonly ChestType[] Chests = [ChestType.Chest1, ChestType.Chest2, ChestType.Chest3, ChestType.Chest4];

    /// <summary>Cards in one lot, by the level that the player has.</summary>
    public static int FreeCards(RarityType rarity, int level) => Cards(rarity, level, 0.1f);
    public static int LotCards(RarityType rarity, int level) => Cards(rarity, level, 0.25f);

    private static int Cards(RarityType rarity, int level, float part) =>
        Costs.Nice(Math.Max(1, part * Costs.Cards(rarity, Math.Min(level + 1, Dials.Levels))));

    /// <summary>Common cards cost coins, half of what the level itself will; the two rarest cost gems.</summary>
    public static (ResourceType Currency, int Price) LotPrice(RarityType rarity, int level) => rarity < RarityType.Epic
        ? (ResourceType.Coins, Costs.Nice(0.5f * Costs.Coins(rarity, Math.Min(level + 1, Dials.Levels))))
        : (ResourceType.Gems, Costs.Nice(LotCards(rarity, level) * (rarity == RarityType.Epic ? 5 : 10)));
}
