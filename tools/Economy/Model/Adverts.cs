namespace Kelthorn.Tools.Economy.Model;

/// <summary>Optional rewards for watching adverts. Players who watch them all progress less than 10 % faster, so nobody has to.</summary>
internal static class Adverts
{
    /// <summary>Hours until players can claim the free present on the home page again.</summary>
    public const int FreePresentHours = 12;

    /// <summary>Hours until players can earn the presents for watching adverts again.</summary>
    public const int PresentHours = 24;

    /// <summary>The present on the home page that players get without watching an advert.</summary>
    public static readonly (ResourceType Kind, int Amount) FreePresent = (ResourceType.Coins, 30);

    /// <summary>Presents for the first three adverts on the home page. The fourth advert gives the <see cref="LastPresent"/>.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Presents = [(ResourceType.Coins, 40), (ResourceType.Dust, 10), (ResourceType.Gems, 2)];

    /// <summary>Present for the last advert on the home page.</summary>
    public const GiftType LastPresent = GiftType.Gift1;

    /// <summary>Maximum number of adverts for extra coins after duels, per period of <see cref="AfterDuelPeriodHours"/>.</summary>
    public const int MaxAfterDuels = 3;

    /// <summary>Length of the period for <see cref="MaxAfterDuels"/>, in hours.</summary>
    public const int AfterDuelPeriodHours = 20;

    /// <summary>Extra coins for watching an advert after a victory, as a fraction of the coins for a victory.</summary>
    public const float WinFraction = 0.3f;

    /// <summary>Extra coins for watching an advert after a defeat, as a fraction of the coins for a victory.</summary>
    public const float LossFraction = 0.2f;

    /// <summary>Maximum number of adverts per day that shorten the wait for a gift.</summary>
    public const int MaxGiftSkips = 3;

    /// <summary>How much an advert shortens the wait for a gift, in minutes.</summary>
    public const int SkipMinutes = 10;

    /// <summary>
    /// Maximum number of adverts per day that add upgrade cards to a gift. <see cref="GiftCardDeck"/> determines their rarity.
    /// </summary>
    public const int MaxGiftCards = 3;

    /// <summary>
    /// Number of cards of each rarity in the shuffled deck that determines the rarity of additional upgrade cards in gifts.
    /// </summary>
    public static readonly Dictionary<RarityType, int> GiftCardDeck = new() { [RarityType.Normal] = 4, [RarityType.Rare] = 2, [RarityType.Epic] = 1 };

    /// <summary>
    /// Additional rewards for watching an advert after claiming coins or gems from the battle pass. The amounts are percentages of the
    /// claimed reward.
    /// </summary>
    public static readonly RewardDataSerialized[] PassPercentages =
        [RewardDataSerialized.ResourceReward(ResourceType.Coins, 30), RewardDataSerialized.ResourceReward(ResourceType.Gems, 20)];

    /// <summary>Returns the factor by which free rewards grow with the player's highest unlocked arena.</summary>
    /// <param name="kind">Resource that the player receives.</param>
    /// <param name="arena">Number of the arena, starting at 1.</param>
    public static float Multiplier(ResourceType kind, int arena) => kind switch
    {
        ResourceType.Coins => MathF.Round(MathF.Pow(Tuning.CoinGrowth, arena - 1), 1),
        ResourceType.Dust => 1 + 0.1f * (arena - 1),
        _ => 1,
    };
}
