namespace Kelthorn.Tools.Economy.Players;

/// <summary>
/// Generates a bot's equipment as the game does. Starts with the player's own levels and changes them at random until their strength suits
/// the arena.
/// </summary>
internal sealed class Rival
{
    /// <summary>Maximum number of attempts to make the bot strong enough.</summary>
    private const int Tries = 10;

    /// <summary>How many levels ahead of the player the bot can unlock arrows.</summary>
    private const int LevelsAhead = 5;

    private readonly Levels own;
    private readonly int min, max;
    private readonly Random chance;

    private Rival(Levels player, Arena arena, Random chance)
    {
        own = player.Copy();
        (min, max) = Match.Range(Strength.Of(player), arena);
        this.chance = chance;
    }

    /// <summary>Returns the levels of a bot's equipment.</summary>
    /// <param name="player">Levels of the player's equipment.</param>
    /// <param name="level">The player's level.</param>
    /// <param name="arena">Arena of the duel.</param>
    /// <param name="chance">Source of random numbers.</param>
    public static Levels Make(Levels player, int level, Arena arena, Random chance)
    {
        var generator = new Rival(player, arena, chance);
        generator.ChangeArrows(mayAdd: false);
        for (int i = 0; i < Tries && (i == 0 || Strength.Of(generator.own) < generator.min); i++)
        {
            generator.Change(l => l.Bow, (l, to) => l.Bow = to);
            generator.Change(l => l.Shield, (l, to) => l.Shield = to);
            generator.Change(l => l.Heart, (l, to) => l.Heart = to);
            if (Strength.Of(generator.own) < generator.min) generator.ChangeArrows(mayAdd: ArrowsAhead(level));
        }
        return generator.own;
    }

    /// <summary>Whether the bot may have arrows that the player hasn't won yet.</summary>
    private static bool ArrowsAhead(int level) =>
        Enumerable.Range(1, Math.Min(level + LevelsAhead, Way.Count)).Any(l => Way.Reward(l).Kind == LevelProgressRewarType.Arrow);

    /// <summary>Changes the level of one piece of equipment at random, towards the strength that suits the arena.</summary>
    private void Change(Func<Levels, int> get, Action<Levels, int> set)
    {
        int before = Strength.Of(own);
        Change(get, set, lower: before < min ? 0 : -1, upper: before > max ? 1 : 2);
    }

    /// <summary>Changes the levels of all arrows at random, towards the strength that suits the arena.</summary>
    /// <param name="mayAdd">Whether the bot can get arrows that the player doesn't have.</param>
    private void ChangeArrows(bool mayAdd)
    {
        int lower = -1, upper = 2;
        foreach (ArrowheadType head in ArrowKinds.All.Select(a => a.Head).Where(h => own[h] > 0 || mayAdd))
        {
            int before = Strength.Of(own);
            if (before < min) lower = 0;
            if (before > max) upper = 1;
            Change(l => l[head], (l, to) => l[head] = to, lower, upper);
        }
    }

    /// <summary>
    /// Changes a level by a random amount. Reverts the change if it moves the strength further away from the arena's range.
    /// </summary>
    /// <param name="get">Returns the level.</param>
    /// <param name="set">Sets the level.</param>
    /// <param name="lower">Minimum change of the level.</param>
    /// <param name="upper">Upper limit for the change of the level, exclusive.</param>
    private void Change(Func<Levels, int> get, Action<Levels, int> set, int lower, int upper)
    {
        int old = get(own), before = Strength.Of(own);
        set(own, Math.Clamp(old + chance.Next(lower, upper), 1, Dials.Levels));
        int after = Strength.Of(own);
        if ((after > max && after > before) || (after < min && after < before)) set(own, old);
    }
}
