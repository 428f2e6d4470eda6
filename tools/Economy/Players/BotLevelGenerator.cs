namespace Kelthorn.Tools.Economy.Players;

/// <summary>
/// Generates a bot's equipment levels the same way as the game. Starts with the player's levels and changes them at random to bring the
/// bot's strength into the arena's range.
/// </summary>
internal sealed class BotLevelGenerator
{
    /// <summary>Maximum number of attempts to make the bot strong enough for the arena.</summary>
    private const int MaxTries = 10;

    /// <summary>
    /// How many levels above the player's to look for arrow rewards. If there are any, the bot may have arrows that the player hasn't
    /// unlocked.
    /// </summary>
    private const int LevelsAhead = 5;

    private readonly UpgradeLevels levels;
    private readonly int minStrength, maxStrength;
    private readonly Random random;

    private BotLevelGenerator(UpgradeLevels playerLevels, Arena arena, Random random)
    {
        levels = playerLevels.Copy();
        (minStrength, maxStrength) = Matchmaking.GetOpponentStrength(Strength.Of(playerLevels), arena);
        this.random = random;
    }

    /// <summary>Generates a bot's equipment levels for a duel.</summary>
    /// <param name="playerLevels">Levels of the player's equipment.</param>
    /// <param name="level">The player's level.</param>
    /// <param name="arena">Arena of the duel.</param>
    /// <param name="random">Random number generator.</param>
    public static UpgradeLevels Generate(UpgradeLevels playerLevels, int level, Arena arena, Random random)
    {
        var generator = new BotLevelGenerator(playerLevels, arena, random);
        generator.ChangeArrows(mayAdd: false);
        for (int i = 0; i < MaxTries && (i == 0 || Strength.Of(generator.levels) < generator.minStrength); i++)
        {
            generator.Change(l => l.Bow, (l, to) => l.Bow = to);
            generator.Change(l => l.Shield, (l, to) => l.Shield = to);
            generator.Change(l => l.Heart, (l, to) => l.Heart = to);
            if (Strength.Of(generator.levels) < generator.minStrength)
                generator.ChangeArrows(mayAdd: HasArrowAhead(level));
        }
        return generator.levels;
    }

    /// <summary>Whether the bot may have arrows that the player hasn't unlocked yet.</summary>
    private static bool HasArrowAhead(int level) =>
        Enumerable.Range(1, Math.Min(level + LevelsAhead, PlayerLevels.Count)).Any(l => PlayerLevels.Reward(l).Kind == LevelProgressRewarType.Arrow);

    /// <summary>Randomly changes the level of one piece of equipment to bring the bot's strength closer to the arena's range.</summary>
    private void Change(Func<UpgradeLevels, int> get, Action<UpgradeLevels, int> set)
    {
        int before = Strength.Of(levels);
        Change(get, set, lower: before < minStrength ? 0 : -1, upper: before > maxStrength ? 1 : 2);
    }

    /// <summary>Randomly changes the arrow levels to bring the bot's strength closer to the arena's range.</summary>
    /// <param name="mayAdd">Whether the bot can get arrows that the player doesn't have.</param>
    private void ChangeArrows(bool mayAdd)
    {
        int lower = -1, upper = 2;
        foreach (ArrowheadType head in ArrowKinds.All.Select(a => a.Head).Where(h => levels[h] > 0 || mayAdd))
        {
            int before = Strength.Of(levels);
            if (before < minStrength) lower = 0;
            if (before > maxStrength) upper = 1;
            Change(l => l[head], (l, to) => l[head] = to, lower, upper);
        }
    }

    /// <summary>
    /// Changes a level by a random amount. Reverts the change if it moves the bot's strength further away from the arena's range.
    /// </summary>
    /// <param name="get">Returns the level to change.</param>
    /// <param name="set">Sets the level.</param>
    /// <param name="lower">Minimum change, inclusive.</param>
    /// <param name="upper">Maximum change, exclusive.</param>
    private void Change(Func<UpgradeLevels, int> get, Action<UpgradeLevels, int> set, int lower, int upper)
    {
        int old = get(levels), before = Strength.Of(levels);
        set(levels, Math.Clamp(old + random.Next(lower, upper), 1, Tuning.MaxLevel));
        int after = Strength.Of(levels);
        if ((after > maxStrength && after > before) || (after < minStrength && after < before)) set(levels, old);
    }
}
