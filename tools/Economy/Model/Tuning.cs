namespace Kelthorn.Tools.Economy.Model;

/// <summary>The few numbers that the balance of the whole game is based on. Most other numbers are derived from them.</summary>
internal static class Tuning
{
    /// <summary>Maximum level of every bow, heart, shield, flag and arrow.</summary>
    public const int MaxLevel = 15;

    // Values at level 1, and the increase with each further level. Whole numbers make every level noticeable.

    /// <summary>Health of an archer, which depends on the level of the heart.</summary>
    public static readonly LinearGrowth Health = new(44, 7);

    /// <summary>Damage that a shield can take. Enough for exactly one plain arrow from an equal opponent.</summary>
    public static readonly LinearGrowth Shield = new(12, 2);

    /// <summary>Damage of the bow, which is added to the damage of every arrow.</summary>
    public static readonly LinearGrowth Bow = new(4, 1);

    /// <summary>
    /// Damage of a plain arrow. A headshot with the first bow must not defeat the first training dummy, which has 20 health points.
    /// </summary>
    public static readonly LinearGrowth PlainArrow = new(8, 1);

    /// <summary>Chance that a player doesn't play on a given day.</summary>
    public const float DayOffChance = 0.08f;

    /// <summary>Average duration of a turn, in seconds.</summary>
    public const float TurnSeconds = 8.5f;

    /// <summary>Time from one duel to the next, in seconds: the result, a look at the menus and the search for an opponent.</summary>
    public const float BetweenDuelsSeconds = 50;

    /// <summary>Coins for a victory in the first arena.</summary>
    public const float CoinsPerWin = 50;

    /// <summary>Factor by which coin rewards grow from one arena to the next.</summary>
    public const float CoinGrowth = 1.35f;

    /// <summary>Factor by which the number of upgrade cards in a gift grows from one arena to the next.</summary>
    public const float CardGrowth = 1.25f;

    /// <summary>Experience for a victory in the first arena.</summary>
    public const int ExpPerWin = 20;
}
