using static Kelthorn.Tools.Economy.Model.RewardDataSerialized;

namespace Kelthorn.Tools.Economy.Model;

/// <summary>The pass of one month. A player of half an hour a day reaches the last level in the last week.</summary>
internal static class Pass
{
    public const int Levels = 30, FinalExp = 250;
    public const int Price = 250, PremiumPrice = 600, PremiumLevels = 5;
    public const int Tokens = 10, TokenHours = 1;

    /// <summary>What a player gets for gems at once.</summary>
    public const int TokensSold = 5;

    private const float GemsPerExp = 0.15f, TokenShare = 0.6f;

    /// <summary>Cheaper than the experience that they bring, for each still has to be won with.</summary>
    public static readonly int TokenPrice = (int)MathF.Round(TokensSold * Arena.PassExp * GemsPerExp * TokenShare);

    /// <summary>Again and again after the last level.</summary>
    public static readonly RewardDataSerialized Final = Some(ResourceType.Coins, 100);

    /// <summary>Coins of the pass grow with the player's highest arena.</summary>
    public static int Multiplier(int arena) => (int)MathF.Round(MathF.Pow(Dials.CoinGrowth, arena - 1));

    public static int Exp(int level) => level > Levels ? FinalExp : 125 + 6 * ((level + 1) / 2);

    /// <summary>Of being on the next level at once: by what it would take.</summary>
    public static int SkipPrice(int level) => (int)MathF.Round(Exp(level) * GemsPerExp);

    /// <summary>Everybody's reward, and the one that the pass adds.</summary>
    public static (RewardDataSerialized BasicReward, RewardDataSerialized PremiumReward) Reward(int level, int month)
    {
        bool isLate = level >= 15;
        return (level % 5) switch
        {
            0 => (Some(ResourceType.Gems, 10), The(Seasons.Of(month)[level / 5 - 1])),
            1 => (Some(ResourceType.Coins, 150), Some(ResourceType.Gems, 15)),
            2 => (level % 2 == 0 ? Some(ResourceType.YewStave, 3) : Some(ResourceType.SteelPlate, 8), Some(ResourceType.RedMoss, 3)),
            3 => (A(isLate ? GiftType.Gift3 : GiftType.Gift2), Some(ResourceType.Coins, 300)),
            _ => (A(isLate ? ChestType.Chest2 : ChestType.Chest1), A(isLate ? ChestType.Chest3 : ChestType.Chest2)),
        };
    }

    /// <summary>At once for the great pass.</summary>
    public static RewardDataSerialized[] Great(int month) => [.. Seasons.Great(month).Select(The), Some(ResourceType.RedMoss, 15)];
}
