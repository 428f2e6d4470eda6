namespace Kelthorn.Tools.Economy.Model;

/// <summary>A type of reward that the shop gives away.</summary>
/// <param name="Type">Name of a currency or chest. For upgrade cards, a rarity followed by "Res", such as "RareRes".</param>
/// <param name="MaxPerCycle">
/// Amount of the reward after which the shop stops offering it, until all other rewards have also reached their limits. Then a new cycle
/// begins. For upgrade cards, this is the number of shop items rather than cards.
/// </param>
/// <param name="LotAmount">
/// Amount in a single shop item. Always 1 for upgrade cards, whose actual number depends on the upgrade level.
/// </param>
internal sealed record FreeItem(string Type, int MaxPerCycle, int LotAmount);

/// <summary>A pack of coins or gems in the shop.</summary>
/// <param name="Amount">Amount of the currency that the player receives.</param>
/// <param name="Price">Price in the other currency: gems for coins, and coins for gems.</param>
internal sealed record Pack(int Amount, int Price);

/// <summary>Contents and prices of the shop sections. Everything that affects duels is also available outside the shop.</summary>
internal static class ShopSections
{
    /// <summary>
    /// Time until a shop section is restocked, in hours. Some sections take only 20 hours, so players who return every evening always find
    /// new items.
    /// </summary>
    public const float FreeHours = 20, CardHours = 20, ChestHours = 24, CustomizationHours = 48;

    /// <summary>Number of free shop items available at a time.</summary>
    public const int FreeLotCount = 4;

    /// <summary>All rewards that can appear in the shop's free section.</summary>
    public static readonly FreeItem[] FreeItems =
    [
        new("NormalRes", 5, 1), new("RareRes", 3, 1), new("EpicRes", 1, 1),
        new("Coins", 160, 40), new("Gems", 10, 5), new("Dust", 45, 15), new("Chest1", 1, 1),
    ];

    /// <summary>
    /// Possible rarity combinations for the upgrade cards on sale. Each restock switches to another combination, in random order.
    /// </summary>
    public static readonly RarityType[][] CardBlocks =
    [
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Epic],
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Legendary],
    ];

    /// <summary>
    /// Possible rarity combinations for the customisation items sold for dust. Each restock switches to another combination, in random
    /// order.
    /// </summary>
    public static readonly RarityType[][] DustBlocks =
    [
        [RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare],
        [RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Epic],
        [RarityType.Normal, RarityType.Normal, RarityType.Rare, RarityType.Legendary],
    ];

    /// <summary>
    /// Possible rarity combinations for the customisation items sold for gems. Each restock switches to another combination, in random
    /// order.
    /// </summary>
    public static readonly RarityType[][] GemsBlocks =
    [
        [RarityType.Normal, RarityType.Rare, RarityType.Rare, RarityType.Epic],
        [RarityType.Rare, RarityType.Rare, RarityType.Epic, RarityType.Legendary],
    ];

    /// <summary>Packs of coins, sold for gems. They help players who are a few coins short, but are too expensive to rely on.</summary>
    public static readonly Pack[] CoinPacks = [new(150, 10), new(800, 50), new(2500, 150), new(9000, 500)];

    /// <summary>
    /// Packs of gems, sold for coins. They give players a use for coins once everything is upgraded. Exchanging the gems back into coins
    /// would be a loss.
    /// </summary>
    public static readonly Pack[] GemPacks = [new(10, 2500), new(40, 9500), new(100, 23000), new(250, 55000)];

    public static readonly ChestType[] Chests = [ChestType.Chest1, ChestType.Chest2, ChestType.Chest3, ChestType.Chest4];

    /// <summary>Returns the number of upgrade cards in a free shop item.</summary>
    /// <param name="rarity">Rarity of the cards.</param>
    /// <param name="level">Current level of the item that the cards upgrade.</param>
    public static int CardsPerFreeLot(RarityType rarity, int level) => Cards(rarity, level, 0.1f);

    /// <summary>Returns the number of upgrade cards in a shop item that players pay for.</summary>
    /// <param name="rarity">Rarity of the cards.</param>
    /// <param name="level">Current level of the item that the cards upgrade.</param>
    public static int CardsPerLot(RarityType rarity, int level) => Cards(rarity, level, 0.25f);

    /// <summary>Returns a fraction of the upgrade cards needed for the next level, but at least one.</summary>
    private static int Cards(RarityType rarity, int level, float fraction) =>
        UpgradeCosts.RoundToReadable(Math.Max(1, fraction * UpgradeCosts.Cards(rarity, Math.Min(level + 1, Tuning.MaxLevel))));

    /// <summary>
    /// Returns the price of a shop item with upgrade cards. Normal and rare cards cost half as many coins as the upgrade itself. Epic and
    /// legendary cards cost gems.
    /// </summary>
    /// <param name="rarity">Rarity of the cards.</param>
    /// <param name="level">Current level of the item that the cards upgrade.</param>
    public static (ResourceType Currency, int Price) LotPrice(RarityType rarity, int level)
    {
        if (rarity < RarityType.Epic)
            return (ResourceType.Coins, UpgradeCosts.RoundToReadable(0.5f * UpgradeCosts.Coins(rarity, Math.Min(level + 1, Tuning.MaxLevel))));

        int gemsPerCard = rarity == RarityType.Epic ? 5 : 10;
        return (ResourceType.Gems, UpgradeCosts.RoundToReadable(CardsPerLot(rarity, level) * gemsPerCard));
    }
}
