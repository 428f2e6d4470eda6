namespace Kelthorn.Tools.Economy.Model;

/// <summary>An arena, including its rewards, entry price and intended player strength.</summary>
/// <param name="Number">Arena number, from 1 to <see cref="Count"/>.</param>
internal sealed record Arena(int Number)
{
    public const int Count = 8;

    /// <summary>Gems for winning a duel, the same in every arena.</summary>
    public const int GemsPerWin = 1;

    /// <summary>Battle pass experience for winning a duel, the same in every arena.</summary>
    public const int PassExpPerWin = 10;

    /// <summary>
    /// Player strength at the boundaries between consecutive arenas. Each value should be close to the typical strength of players when
    /// they unlock the next arena. The <c>play</c> command prints that strength.
    /// </summary>
    private static readonly int[] strengthLimits = [1000, 1290, 1750, 2050, 2330, 2550, 2800];

    public static readonly Arena[] All = [.. Enumerable.Range(1, Count).Select(static number => new Arena(number))];

    /// <summary>
    /// World where the arena's duels take place if both players have unlocked it. The last three arenas reuse earlier worlds.
    /// </summary>
    public World World => Number switch
    {
        1 => World.Swamp,
        2 or 6 => World.Castle,
        3 or 7 => World.Ice,
        5 => World.Vulcan,
        _ => World.Jungle,
    };

    /// <summary>Coins for winning a duel.</summary>
    public int CoinsPerWin => UpgradeCosts.RoundToReadable(Tuning.CoinsPerWin * MathF.Pow(Tuning.CoinGrowth, Number - 1));

    /// <summary>Entry price of a duel, in coins. The first arena is free, so players without coins can always continue.</summary>
    public int EntryPrice => Number == 1 ? 0 : UpgradeCosts.RoundToReadable(CoinsPerWin * 0.1f);

    /// <summary>Experience for winning a duel.</summary>
    public int ExpWin => Tuning.ExpPerWin + 2 * (Number - 1);

    /// <summary>Experience for losing a duel.</summary>
    public int ExpLose => ExpWin / 3;

    /// <summary>Player strength range that the arena is intended for.</summary>
    public (int From, int To) Strength => (
        From: Number == 1 ? 0 : strengthLimits[Number - 2],
        To: Number == Count ? 9999 : strengthLimits[Number - 1]);
}
