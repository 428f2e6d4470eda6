namespace Kelthorn.Tools.Economy.Players;

/// <summary>Makes an opponent of a player's own levels, pushed into the strength that the arena asks for, as the game's bot generator does.</summary>
internal sealed class Rival
{
    private const int Tries = 10;

    private readonly Levels own;
    private readonly int min, max;
    private readonly Random chance;

    private Rival(Levels player, Arena arena, Random chance)
    {
        own = player.Copy();
        (min, max) = Match.Range(Strength.Of(player), arena);
        this.chance = chance;
    }

    public static Levels Make(Levels player, int level, Arena arena, Random chance)
    {
        var rival = new Rival(player, arena, chance);
        rival.ChangeArrows(mayAdd: false);
        for (int i = 0; i < Tries && (i == 0 || Strength.Of(rival.own) < rival.min); i++)
        {
            rival.Change(l => l.Bow, (l, to) => l.Bow = to);
            rival.Change(l => l.Shield, (l, to) => l.Shield = to);
            rival.Change(l => l.Heart, (l, to) => l.Heart = to);
            if (Strength.Of(rival.own) < rival.min) rival.ChangeArrows(mayAdd: ArrowsAhead(level));
        }
        return rival.own;
    }

    private static bool ArrowsAhead(int level) =>
        Enumerable.Range(1, Math.Min(level + 5, Way.Count)).Any(l => Way.Reward(l).Kind == LevelProgressRewarType.Arrow);

    private void Change(Func<Levels, int> get, Action<Levels, int> set)
    {
        int before = Strength.Of(own);
        Change(get, set, lower: before < min ? 0 : -1, upper: before > max ? 1 : 2);
    }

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

    /// <summary>A change that leads further away from the arena's strength is taken back.</summary>
    private void Change(Func<Levels, int> get, Action<Levels, int> set, int lower, int upper)
    {
        int old = get(own), before = Strength.Of(own);
        set(own, Math.Clamp(old + chance.Next(lower, upper), 1, Dials.Levels));
        int after = Strength.Of(own);
        if ((after > max && after > before) || (after < min && after < before)) set(own, old);
    }
}
