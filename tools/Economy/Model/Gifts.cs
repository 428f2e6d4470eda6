namespace Kelthorn.Tools.Economy.Model;

/// <summary>
/// Gifts for winning duels. They can be opened after a few minutes, while the player fights the next duels, so nobody has to wait for a
/// gift or a free slot.
/// </summary>
internal static class Gifts
{
    /// <summary>
    /// Number of successive rewards of the same rarity whose amounts are picked together, with a fixed total number of upgrade cards. This
    /// evens out luck over several gifts.
    /// </summary>
    private const int StackSize = 6;

    /// <summary>The values from which a gift's settings are generated.</summary>
    /// <param name="Name">Type of the gift.</param>
    /// <param name="Minutes">Time until the gift can be opened after the player has started its timer, in minutes.</param>
    /// <param name="Draws">
    /// Number of rewards with a random rarity. Each reward consists of one or more upgrade cards of the same kind.
    /// </param>
    /// <param name="UpgradeCards">Total number of upgrade cards in all rewards, in the first arena.</param>
    /// <param name="Chances">Chance of each rarity for a random reward. 0 for Normal, because all remaining rewards are Normal.</param>
    /// <param name="GuaranteedDraws">Number of additional guaranteed rewards of each rarity.</param>
    /// <param name="Coins">Number of extra coins that the gift can contain, in the first arena.</param>
    /// <param name="GemChance">Chance that the gift also contains a few gems.</param>
    private sealed record Plan(GiftType Name, float Minutes, int Draws, int UpgradeCards, float[] Chances, int[] GuaranteedDraws, int Coins, float GemChance);

    private static readonly Plan[] plans =
    [
        new(GiftType.Gift1, 2, 2, 6, [0, 0.2f, 0.07f, 0.01f], [0, 0, 0, 0], 20, 0.03f),
        new(GiftType.Gift2, 3, 3, 9, [0, 0.25f, 0.1f, 0.02f], [0, 0, 0, 0], 35, 0.06f),
        new(GiftType.Gift3, 5, 3, 14, [0, 0.3f, 0.12f, 0.03f], [0, 1, 0, 0], 60, 0.15f),
        new(GiftType.Gift4, 8, 4, 22, [0, 0.35f, 0.15f, 0.05f], [0, 0, 1, 0], 110, 0.4f),
        new(GiftType.Royal, 0, 3, 18, [0, 0.3f, 0.1f, 0], [0, 0, 0, 1], 60, 1),
    ];

    public static readonly Dictionary<GiftType, GiftSettings> All =
        plans.Select(Make).Append(Tutorial()).ToDictionary(g => Enum.Parse<GiftType>(g._NameLabel));

    /// <summary>
    /// Groups of gifts that players win one after another. The first group is used only once, in a fixed order. After that, the other
    /// groups repeat in random order, with their gifts shuffled.
    /// </summary>
    public static readonly GiftType[][] Stacks =
    [
        [GiftType.Gift1, GiftType.Gift2, GiftType.Gift1, GiftType.Gift3, GiftType.Gift2, GiftType.Gift4],
        Stack(4, 2, 1, 1),
        Stack(3, 3, 1, 0),
        Stack(4, 2, 2, 0),
    ];

    /// <summary>Creates a group of gifts from the number of gifts of each type, from the smallest type to the largest.</summary>
    private static GiftType[] Stack(int first, int second, int third, int fourth) =>
    [
        .. Enumerable.Repeat(GiftType.Gift1, first),
        .. Enumerable.Repeat(GiftType.Gift2, second),
        .. Enumerable.Repeat(GiftType.Gift3, third),
        .. Enumerable.Repeat(GiftType.Gift4, fourth),
    ];

    /// <summary>
    /// Returns the rules for a rarity's pity timer, which raises the chance of that rarity until it drops. Only upgrade cards above Normal
    /// rarity get a chance bonus.
    /// </summary>
    public static PityData Pity(PityType kind, RarityType rarity) => (kind, rarity) switch
    {
        (PityType.Resource, RarityType.Rare) => new(3, 5, [0, 10, 20, 40]),
        (PityType.Resource, RarityType.Epic) => new(5, 8, [0, 4, 8, 14, 20, 30]),
        (PityType.Resource, RarityType.Legendary) => new(12, 18, [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20]),
        _ => new(1, 1, [0]),
    };

    private static GiftSettings Make(Plan plan) => new(
        _RandomFunctionWriteInLog: false,
        _Sprite: $"Gifts/{plan.Name}",
        _NameLabel: plan.Name.ToString(),
        _CardsNumber: plan.Draws,
        _BaseResourceNumber: plan.UpgradeCards,
        _Timer: plan.Minutes,
        _RaritySetting: UpgradeCosts.Rarities.ToDictionary(r => r, r => Rule(plan, r)),
        _StackSize: StackSize,
        StackResourceValues: UpgradeCosts.Rarities.ToDictionary(r => r, r => StackSize * (CardsPerDraw(r).Min + CardsPerDraw(r).Max) / 2),
        _ArenaCardBonus: new int[Arena.Count + 1],
        _ArenaCoinsBonus: [new(new int[UpgradeCosts.Rarities.Length]), .. Arena.All.Select(a => new CoinsValueBonus([ExtraCoins(plan, a), 0, 0, 0]))],
        _ArenaResourceBonus: [0, .. Arena.All.Select(a => (int)MathF.Round(plan.UpgradeCards * (MathF.Pow(Tuning.CardGrowth, a.Number - 1) - 1)))],
        MinMaxCountResource: Adverts.GiftCardDeck.Keys.ToDictionary(r => r, CardsPerDraw),
        _CountCardADS: Adverts.GiftCardDeck,
        _NumbeResourcesCardADS: Adverts.GiftCardDeck.ToDictionary(c => c.Key, c => c.Value * (CardsPerDraw(c.Key).Min + CardsPerDraw(c.Key).Max) / 2));

    private static GiftSettingData Rule(Plan plan, RarityType rarity) => new(
        Chance: plan.Chances[(int)rarity],
        GuaranteedRarityCard: 0,
        repeatSettings: rarity < RarityType.Epic ? [0.5f, 0.3f] : [],
        ResourceCard: plan.GuaranteedDraws[(int)rarity],
        MinMax: CardsPerDraw(rarity),
        ControlledResource: rarity switch
        {
            RarityType.Normal => new() { [ResourceType.Coins] = new(plan.Coins, isGuaranteed: false, Chance: 0.6f, isPityTimer: false) },
            RarityType.Rare => new()
            {
                [ResourceType.Gems] = new(plan.Name == GiftType.Royal ? 2 : 3, isGuaranteed: plan.GemChance == 1, Chance: plan.GemChance, isPityTimer: false),
            },
            _ => [],
        });

    /// <summary>
    /// Returns the minimum and maximum number of upgrade cards in a single reward of the given rarity. A gift contains several rewards.
    /// </summary>
    private static Range CardsPerDraw(RarityType rarity) => rarity switch
    {
        RarityType.Normal => new(2, 5),
        RarityType.Rare => new(2, 4),
        RarityType.Epic => new(1, 3),
        _ => new(1, 1),
    };

    /// <summary>Returns the number of extra coins in a gift from the given arena, compared to the same gift from the first arena.</summary>
    private static int ExtraCoins(Plan plan, Arena arena) =>
        UpgradeCosts.RoundToReadable(plan.Coins * MathF.Pow(Tuning.CoinGrowth, arena.Number - 1)) - plan.Coins;

    /// <summary>Creates a new player's first gift. It always contains enough upgrade cards for the first upgrade.</summary>
    private static GiftSettings Tutorial()
    {
        var gift = Make(new(GiftType.Gift_tutor, 0, 1, 10, [0, 0, 0, 0], [0, 0, 0, 0], 0, 0));
        var rule = gift._RaritySetting[RarityType.Normal];
        rule.ControlledResource.Clear();
        rule.ControlledResource[ResourceType.Thorn] = new(UpgradeCosts.Cards(RarityType.Normal, 2), isGuaranteed: true, Chance: 1, isPityTimer: false);
        return gift with { MinMaxCountResource = [], _CountCardADS = [], _NumbeResourcesCardADS = [] };
    }
}
