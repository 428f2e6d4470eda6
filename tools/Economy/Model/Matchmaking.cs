namespace Kelthorn.Tools.Economy.Model;

/// <summary>Determines the difficulty and strength of the bots that players meet.</summary>
internal static class Matchmaking
{
    /// <summary>
    /// Number of battles that new players fight only against bots. During these battles, the rating depends only on the number of wins.
    /// </summary>
    public const int FirstBattleCount = 10;

    /// <summary>Difficulty levels of the bots in the first battles, indexed by the number of wins.</summary>
    public static readonly int[] FirstBotDifficulties = [1, 1, 1, 1, 2, 2, 2, 3];

    /// <summary>Ratings during the first battles, indexed by the number of wins.</summary>
    public static readonly int[] FirstRatings = [.. Enumerable.Range(0, FirstBattleCount + 1).Select(wins => 100 + 20 * wins)];

    /// <summary>
    /// Rating brackets, each with its maximum rating and a list of bot difficulty levels. As in the game, players meet the bots listed for
    /// the bracket below their own.
    /// </summary>
    public static readonly (int Rating, int[] Bots)[] Brackets =
    [
        (250, [1, 2]), (400, [2, 2, 3]), (600, [2, 3, 3]), (800, [3, 3, 4]), (1000, [3, 4, 5]), (1200, [4, 5, 5]),
        (1400, [5, 5, 6]), (1650, [5, 6, 7]), (1900, [6, 7, 7]), (2200, [7, 7, 8]), (2500, [8, 8, 9]), (3000, [8, 9, 10]),
    ];

    /// <summary>Returns a random difficulty level for a player's next bot.</summary>
    /// <param name="played">Number of duels that the player has played.</param>
    /// <param name="won">Number of duels that the player has won.</param>
    /// <param name="rating">The player's rating.</param>
    /// <param name="random">Random number generator.</param>
    public static int PickBotDifficulty(int played, int won, int rating, Random random)
    {
        if (played < FirstBattleCount) return FirstBotDifficulties[Math.Min(won, FirstBotDifficulties.Length - 1)];
        int ownBracket = Array.FindIndex(Brackets, 1, b => b.Rating >= rating);
        int[] bots = (ownBracket < 0 ? Brackets[^1] : Brackets[ownBracket - 1]).Bots;
        return bots[random.Next(bots.Length)];
    }

    /// <summary>
    /// Returns the strength range for opponents in an arena. Players who are too strong for the arena get the range of a higher arena.
    /// </summary>
    public static (int From, int To) GetOpponentStrength(int strength, Arena arena) =>
        strength <= arena.Strength.To ? arena.Strength : Arena.All.First(a => a.Strength.To >= strength).Strength;
}
