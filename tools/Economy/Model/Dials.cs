namespace Kelthorn.Tools.Economy.Model;

/// <summary>The few assumptions. Everything else follows from them.</summary>
internal static class Dials
{
    /// <summary>Of every bow, heart, shield, flag and arrow.</summary>
    public const int Levels = 15;

    // A duel between beginners, and what one level adds. Whole numbers, so that every level is felt.
    public static readonly Steps Health = new(44, 7);
    public static readonly Steps Shield = new(12, 2); // stands one plain arrow
    public static readonly Steps Bow = new(4, 1); // its damage is added to every arrow's
    public static readonly Steps PlainArrow = new(8, 1); // a head shot with the first bow must not fell the first doll, which has 20 points

    // A player's day
    public const float DayOff = 0.08f; // chance to stay away
    public const float TurnSeconds = 8.5f;
    public const float AroundDuelSeconds = 50; // search, entry, result and a look at the menus

    // Pace: in the first arena, and from one arena to the next
    public const float CoinsPerWin = 50, CoinGrowth = 1.35f;
    public const float CardGrowth = 1.25f; // of what a gift holds
    public const int ExpPerWin = 20;
}
