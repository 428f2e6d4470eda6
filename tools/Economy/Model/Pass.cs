using static Kelthorn.Tools.Economy.Model.RewardDataSerialized;

namespace Kelthorn.Tools.Economy.Model;

/// <summary>The monthly battle pass. Someone who plays half an hour a day reaches the last level in the last week of the month.</summary>
internal static class Pass
{
    /// <summary>Number of levels that have their own rewards.</summary>
    public const int Levels = 30;

    /// <summary>Experience needed to complete each level after the last regular one.</summary>
    public const int FinalExp = 250;

    /// <summary>Price of the battle pass, in gems.</summary>
    public const int Price = 250;

    /// <summary>Price of the premium pass, in gems.</summary>
    public const int PremiumPrice = 600;

    /// <summary>Number of levels that the player gains with the premium pass.</summary>
    public const int PremiumLevels = 5;

    /// <summary>Maximum number of tokens that a player can have. Every victory that earns experience for the pass uses one.</summary>
    public const int Tokens = 10;

    /// <summary>Hours until the player receives another token.</summary>
    public const int TokenHours = 1;

    /// <summary>Number of tokens in one purchase.</summary>
    public const int TokensSold = 5;

    /// <summary>Price of experience for the battle pass, in gems per point.</summary>
    private const float GemsPerExp = 0.15f;

    /// <summary>Price of a token, as a fraction of the price of the experience that the player can earn with it.</summary>
    private const float TokenShare = 0.6f;

    /// <summary>
    /// Price of one purchase of tokens, in gems. Tokens are cheaper than experience, because the player still has to win a duel with each
    /// of them.
    /// </summary>
    public static readonly int TokenPrice = (int)MathF.Round(TokensSold * Arena.PassExp * GemsPerExp * TokenShare);

    /// <summary>Reward for each level after the last regular one.</summary>
    public static readonly RewardDataSerialized Final = Some(ResourceType.Coins, 100);

    /// <summary>Returns the factor for rewards in coins, which grows with the player's highest open arena.</summary>
    public static int Multiplier(int arena) => (int)MathF.Round(MathF.Pow(Dials.CoinGrowth, arena - 1));

    /// <summary>Returns the experience needed to complete a level.</summary>
    public static int Exp(int level) => level > Levels ? FinalExp : 125 + 6 * ((level + 1) / 2);

    /// <summary>Returns the price of completing a level immediately, in gems.</summary>
    public static int SkipPrice(int level) => (int)MathF.Round(Exp(level) * GemsPerExp);

    /// <summary>
    /// Returns the rewards of a level: the basic one for all players, and the additional one for players who have the battle pass.
    /// </summary>
    public static (RewardDataSerialized BasicReward, RewardDataSerialized PremiumReward) Reward(int level, int month)
    {
        bool isLate = level >= 15;
        GiftType gift = isLate ? GiftType.Gift3 : GiftType.Gift2;
        ChestType basicChest = isLate ? ChestType.Chest2 : ChestType.Chest1;
        ChestType premiumChest = isLate ? ChestType.Chest3 : ChestType.Chest2;
        RewardDataSerialized cards = level % 2 == 0 ? Some(ResourceType.YewStave, 3) : Some(ResourceType.SteelPlate, 8);

        return (level % 5) switch
        {
            0 => (Some(ResourceType.Gems, 10), The(Seasons.Of(month)[level / 5 - 1])),
            1 => (Some(ResourceType.Coins, 150), Some(ResourceType.Gems, 15)),
            2 => (cards, Some(ResourceType.RedMoss, 3)),
            3 => (A(gift), Some(ResourceType.Coins, 300)),
            _ => (A(basicChest), A(premiumChest)),
        };
    }

    /// <summary>Returns the additional rewards of the premium pass, which the player can claim immediately.</summary>
    public static RewardDataSerialized[] Great(int month) => [.. Seasons.Great(month).Select(The), Some(ResourceType.RedMoss, 15)];
}
