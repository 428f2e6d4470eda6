namespace Kelthorn.Tools.Economy.Model;

/// <summary>Core balance values, from which most other numbers in the game are derived.</summary>
internal static class Tuning
{
    /// <summary>Maximum upgrade level of the heart, the bow, the shield, the flag and each arrow type.</summary>
    public const int MaxLevel = 15;

    // Values at level 1 and their increase per level. Whole numbers make every level noticeable.

    /// <summary>Archer health, by heart level.</summary>
    public static readonly LinearGrowth Health = new(44, 7);

    /// <summary>
    /// Damage that a shield can take, by shield level. Enough for exactly one plain arrow from an equally upgraded opponent.
    /// </summary>
    public static readonly LinearGrowth Shield = new(12, 2);

    /// <summary>Bow damage, by bow level. Added to every arrow's damage.</summary>
    public static readonly LinearGrowth Bow = new(4, 1);

    /// <summary>
    /// Plain arrow damage without the bow damage, by arrow level. A headshot with the first bow must not defeat the first training dummy,
    /// which has 20 health points.
    /// </summary>
    public static readonly LinearGrowth PlainArrow = new(8, 1);

    /// <summary>Probability that a simulated player doesn't play on a given day.</summary>
    public const float DayOffChance = 0.08f;

    /// <summary>Average duration of a turn, in seconds.</summary>
    public const float TurnSeconds = 8.5f;

    /// <summary>Time between two duels, in seconds. Includes the result page, the menus and matchmaking.</summary>
    public const float BetweenDuelsSeconds = 50;

    /// <summary>Coins for winning a duel in the first arena.</summary>
    public const float CoinsPerWin = 50;

    /// <summary>Factor by which coin rewards grow from one arena to the next.</summary>
    public const float CoinGrowth = 1.35f;

    /// <summary>Factor by which the number of upgrade cards in a gift grows from one arena to the next.</summary>
    public const float CardGrowth = 1.25f;

    /// <summary>Experience for winning a duel in the first arena.</summary>
    public const int ExpPerWin = 20;
}
