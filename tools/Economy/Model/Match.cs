namespace Kelthorn.Tools.Economy.Model;

/// <summary>Who meets whom.</summary>
internal static class Match
{
    /// <summary>Against bots only; the rating follows the wins.</summary>
    public const int FreeBattles = 10;

    public static readonly int[] FirstBots = [1, 1, 1, 1, 2, 2, 2, 3];
    public static readonly int[] StartRating = [.. Enumerable.Range(0, FreeBattles + 1).Select(wins => 100 + 20 * wins)];

    /// <summary>Upper ends of the rating brackets, and the bots of each. The game takes the bots of the bracket before the player's own.</summary>
    public static readonly (int Rating, int[] Bots)[] Brackets =
    [
        (250, [1, 2]), (400, [2, 2, 3]), (600, [2, 3, 3]), (800, [3, 3, 4]), (1000, [3, 4, 5]), (1200, [4, 5, 5]),
        (1400, [5, 5, 6]), (1650, [5, 6, 7]), (1900, [6, 7, 7]), (2200, [7, 7, 8]), (2500, [8, 8, 9]), (3000, [8, 9, 10]),
    ];

    public static int Bot(int played, int won, int rating, Random chance)
    {
        if (played < FreeBattles) return FirstBots[Math.Min(won, FirstBots.Length - 1)];
        int own = Array.FindIndex(Brackets, 1, b => b.Rating >= rating);
        int[] bots = Brackets[own < 0 ? ^1 : own - 1].Bots;
        return bots[chance.Next(bots.Length)];
    }

    /// <summary>The strength of opponents. Whoever has outgrown an arena meets his equals there too.</summary>
    public static (int From, int To) Range(int strength, Arena arena) =>
        strength <= arena.Strength.To ? arena.Strength : Arena.All.First(a => a.Strength.To >= strength).Strength;
}
