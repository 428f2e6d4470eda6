using static Kelthorn.Tools.Economy.Model.RewardDataSerialized;

namespace Kelthorn.Tools.Economy.Model;

/// <summary>The monthly battle pass. Players who play half an hour a day reach the last level in the last week of the month.</summary>
internal static class BattlePass
{
    /// <summary>Number of levels that have their own rewards.</summary>
    public const int LevelCount = 30;

    /// <summary>Experience needed to complete each level after <see cref="LevelCount"/>.</summary>
    public const int FinalExp = 250;

    /// <summary>Price of the battle pass, in gems.</summary>
    public const int Price = 250;

    /// <summary>Price of the premium pass, in gems.</summary>
    public const int PremiumPrice = 600;

    /// <summary>Number of levels that a player gains by buying the premium pass.</summary>
    public const int PremiumLevels = 5;

    /// <summary>
    /// Maximum number of battle pass tokens that a player can hold. Earning battle pass experience for a victory uses one.
    /// </summary>
    public const int MaxTokens = 10;

    /// <summary>Time it takes to regain one battle pass token, in hours.</summary>
    public const int HoursPerToken = 1;

    /// <summary>Number of battle pass tokens in one purchase.</summary>
    public const int TokensPerPurchase = 5;

    /// <summary>Price of battle pass experience, in gems per point.</summary>
    private const float GemsPerExp = 0.15f;

    /// <summary>Price of a battle pass token, as a fraction of the price of the experience that players can earn with it.</summary>
    private const float TokenPriceFraction = 0.6f;

    /// <summary>
    /// Price of <see cref="TokensPerPurchase"/> battle pass tokens, in gems. Tokens are cheaper than experience, because players still have
    /// to win a duel with each token.
    /// </summary>
    public static readonly int TokenPrice = (int)MathF.Round(TokensPerPurchase * Arena.PassExpPerWin * GemsPerExp * TokenPriceFraction);

    /// <summary>Reward for each level after <see cref="LevelCount"/>.</summary>
    public static readonly RewardDataSerialized FinalReward = ResourceReward(ResourceType.Coins, 100);

    /// <summary>Returns the multiplier for coin rewards, which depends on the player's highest unlocked arena.</summary>
    public static int CoinMultiplier(int arena) => (int)MathF.Round(MathF.Pow(Tuning.CoinGrowth, arena - 1));

    /// <summary>Returns the experience needed to complete a battle pass level.</summary>
    public static int Exp(int level) => level > LevelCount ? FinalExp : 125 + 6 * ((level + 1) / 2);

    /// <summary>Returns the price of completing a battle pass level immediately, in gems.</summary>
    public static int SkipPrice(int level) => (int)MathF.Round(Exp(level) * GemsPerExp);

    /// <summary>
    /// Returns the rewards of a battle pass level: the basic one for all players, and an additional one for players with the battle pass.
    /// </summary>
    public static (RewardDataSerialized BasicReward, RewardDataSerialized PremiumReward) Reward(int level, int month)
    {
        bool isLate = level >= 15;
        GiftType gift = isLate ? GiftType.Gift3 : GiftType.Gift2;
        ChestType basicChest = isLate ? ChestType.Chest2 : ChestType.Chest1;
        ChestType premiumChest = isLate ? ChestType.Chest3 : ChestType.Chest2;
        RewardDataSerialized cards = level % 2 == 0 ? ResourceReward(ResourceType.YewStave, 3) : ResourceReward(ResourceType.SteelPlate, 8);

        return (level % 5) switch
        {
            0 => (ResourceReward(ResourceType.Gems, 10), ItemReward(Seasons.GetLevelItems(month)[level / 5 - 1])),
            1 => (ResourceReward(ResourceType.Coins, 150), ResourceReward(ResourceType.Gems, 15)),
            2 => (cards, ResourceReward(ResourceType.RedMoss, 3)),
            3 => (SingleReward(gift), ResourceReward(ResourceType.Coins, 300)),
            _ => (SingleReward(basicChest), SingleReward(premiumChest)),
        };
    }

    /// <summary>Returns the extra rewards that players can claim immediately after buying the premium pass in the given month.</summary>
    public static RewardDataSerialized[] PremiumBonus(int month) =>
        [.. Seasons.GetPremiumItems(month).Select(ItemReward), ResourceReward(ResourceType.RedMoss, 15)];
}
