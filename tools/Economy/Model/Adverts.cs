namespace Kelthorn.Tools.Economy.Model;

/// <summary>Optional rewards for watching adverts. Players who watch them all progress less than 10% faster, so nobody has to.</summary>
internal static class Adverts
{
    /// <summary>Time until the free present on the home page renews after the player has taken it, in hours.</summary>
    public const int FreePresentHours = 12;

    /// <summary>Time until all presents for watching adverts renew, in hours. Measured from when the player takes the first one.</summary>
    public const int PresentHours = 24;

    /// <summary>Free present on the home page, which doesn't require watching an advert.</summary>
    public static readonly (ResourceType Kind, int Amount) FreePresent = (ResourceType.Coins, 30);

    /// <summary>
    /// Presents for watching the first three adverts on the home page. The fourth advert gives the <see cref="LastPresent"/>.
    /// </summary>
    public static readonly (ResourceType Kind, int Amount)[] Presents = [(ResourceType.Coins, 40), (ResourceType.Dust, 10), (ResourceType.Gems, 2)];

    /// <summary>Present for watching the fourth and final advert on the home page.</summary>
    public const GiftType LastPresent = GiftType.Gift1;

    /// <summary>
    /// Maximum number of adverts that a player can watch for extra coins after duels, per <see cref="AfterDuelPeriodHours"/>.
    /// </summary>
    public const int MaxAfterDuels = 3;

    /// <summary>
    /// Length of the period to which <see cref="MaxAfterDuels"/> applies, in hours. Once it is over, the next finished duel starts a new
    /// period.
    /// </summary>
    public const int AfterDuelPeriodHours = 20;

    /// <summary>Extra coins for watching an advert after a victory, as a fraction of the victory reward.</summary>
    public const float WinFraction = 0.3f;

    /// <summary>Extra coins for watching an advert after a defeat, as a fraction of the victory reward.</summary>
    public const float LossFraction = 0.2f;

    /// <summary>Maximum number of adverts that a player can watch per day to open gifts sooner.</summary>
    public const int MaxGiftSkips = 3;

    /// <summary>Time by which watching an advert shortens the wait for a gift, in minutes.</summary>
    public const int SkipMinutes = 10;

    /// <summary>
    /// Maximum number of adverts that a player can watch per day for extra upgrade cards in gifts. The cards' rarities are drawn from the
    /// <see cref="GiftCardDeck"/>.
    /// </summary>
    public const int MaxGiftCards = 3;

    /// <summary>Number of cards of each rarity in the shuffled deck of extra upgrade cards for watching adverts.</summary>
    public static readonly Dictionary<RarityType, int> GiftCardDeck = new() { [RarityType.Normal] = 4, [RarityType.Rare] = 2, [RarityType.Epic] = 1 };

    /// <summary>
    /// Extra rewards for watching an advert after claiming coins or gems from the battle pass. The amounts are percentages of the claimed
    /// reward.
    /// </summary>
    public static readonly RewardDataSerialized[] PassPercentages =
        [RewardDataSerialized.ResourceReward(ResourceType.Coins, 30), RewardDataSerialized.ResourceReward(ResourceType.Gems, 20)];

    /// <summary>Returns the multiplier for free rewards, which depends on the player's highest unlocked arena.</summary>
    /// <param name="kind">Resource that the player receives.</param>
    /// <param name="arena">Arena number, starting at 1.</param>
    public static float Multiplier(ResourceType kind, int arena) => kind switch
    {
        ResourceType.Coins => MathF.Round(MathF.Pow(Tuning.CoinGrowth, arena - 1), 1),
        ResourceType.Dust => 1 + 0.1f * (arena - 1),
        _ => 1,
    };
}
