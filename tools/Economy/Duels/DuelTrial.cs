namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Simulates thousands of duels and prints how equipment, arrows and bot difficulty affect who wins.</summary>
internal sealed class DuelTrial(TextWriter output)
{
    private const int DuelCount = 10000;

    /// <summary>Aiming error of a good player, in degrees.</summary>
    private const float GoodError = 3;

    /// <summary>Aiming error of an average player, in degrees. About half of the shots are hits.</summary>
    private const float AverageError = 4.8f;

    /// <summary>Equipment that is one level above the opponent's.</summary>
    [Flags]
    private enum Advantage { Nothing = 0, Heart = 1, Shield = 2, Bow = 4, Arrows = 8, All = 15 }

    public void Run()
    {
        PrintLengths();
        PrintAdvantages();
        PrintSpecialArrows();
        PrintBots();
    }

    /// <summary>Prints how long duels between equal archers take.</summary>
    private void PrintLengths()
    {
        output.WriteLine("equal archers: turns per archer until one is defeated (10th, 25th, 50th, 75th and 90th percentile)");
        output.WriteLine("     error  level 1            level 8            level 15           hits");
        foreach (float aimingError in new[] { GoodError, AverageError, 6 })
        {
            output.Write($"{aimingError,6:0.0} deg");

            int shots = 0, hits = 0;
            foreach (int level in new[] { 1, 8, 15 })
            {
                List<int> turns = [];
                Repeat(random =>
                {
                    Fighter a = CreateArcher(level, random, aimingError), b = CreateArcher(level, random, aimingError);
                    turns.Add((DuelSimulation.Fight(a, b, random).Turns + 1) / 2);
                    shots += a.Shots;
                    hits += a.Hits;
                });

                turns.Sort();
                var percentiles = new[] { 0.1f, 0.25f, 0.5f, 0.75f, 0.9f }.Select(fraction => $"{turns[(int)(fraction * DuelCount)],2}");
                output.Write($"   {string.Join(" ", percentiles)}  ");
            }
            output.WriteLine($"  {100 * hits / shots}%");
        }
    }

    /// <summary>Prints how often an archer wins with some of the equipment one level above the opponent's.</summary>
    private void PrintAdvantages()
    {
        output.WriteLine("\nwins out of 100 with one level more, against an equally good player");
        output.WriteLine("  from level   heart  shield     bow  arrows  all four");
        foreach (int level in new[] { 1, 2, 4, 8, 12 })
        {
            output.Write($"{level,8}    ");
            foreach (Advantage advantage in new[] { Advantage.Heart, Advantage.Shield, Advantage.Bow, Advantage.Arrows, Advantage.All })
            {
                output.Write($"{GetWins(random => CreateArcher(level, random, advantage: advantage), random => CreateArcher(level, random)),8:0}");
            }
            output.WriteLine();
        }
    }

    /// <summary>Prints how often an archer with special arrows wins against an archer with plain ones.</summary>
    private void PrintSpecialArrows()
    {
        output.WriteLine("\nwins out of 100 with three special arrows against plain ones, for a good, an average and a poor player");
        output.WriteLine("                     level 1         |   level 8         |   level 15");
        foreach (ArrowKind kind in ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty))
        {
            string Hands(int level) => string.Concat(new[] { GoodError, AverageError, 7 }.Select(aimingError =>
                $"{GetWins(_ => CreateArcherWith(level, aimingError, new ArrowStack(kind, level, 3)), _ => CreateArcherWith(level, aimingError)),5:0}"));

            output.WriteLine($"  {kind.Head,-8} {kind.Slot,-7} {Hands(1)}   |{Hands(8)}   |{Hands(15)}");
        }
    }

    /// <summary>Prints how well bots of each difficulty level play.</summary>
    private void PrintBots()
    {
        output.WriteLine("\nbots: hits, and how often a good, an average and a poor player beat them");

        for (int difficulty = 1; difficulty <= BotSkill.DifficultyCount; difficulty++)
        {
            int shots = 0, hits = 0;
            List<float> wins = [];
            foreach (float aimingError in new[] { 3.5f, AverageError, 6.5f })
            {
                int won = 0;
                Repeat(random =>
                {
                    Fighter person = CreateArcherWith(3, aimingError), bot = new(3, 3, 3, new BotAim(new(difficulty), random), ArrowStack.CreatePlain(3));
                    if (DuelSimulation.Fight(person, bot, random).Won) won++;
                    shots += bot.Shots;
                    hits += bot.Hits;
                });
                wins.Add(100f * won / DuelCount);
            }

            output.WriteLine($"  {difficulty,2} {100 * hits / shots,4}%   {string.Concat(wins.Select(w => $"{w,5:0}"))}");
        }
    }

    /// <summary>
    /// Runs a duel simulation <see cref="DuelCount"/> times. Every call uses the same random seed, which makes the results comparable.
    /// </summary>
    private static void Repeat(Action<Random> duel)
    {
        var random = new Random(7);
        for (int i = 0; i < DuelCount; i++) duel(random);
    }

    /// <summary>Returns the percentage of duels that the first archer wins.</summary>
    /// <param name="one">Creates the first archer for each duel.</param>
    /// <param name="other">Creates the opponent for each duel.</param>
    private static float GetWins(Func<Random, Fighter> one, Func<Random, Fighter> other)
    {
        int won = 0;
        Repeat(random =>
        {
            if (DuelSimulation.Fight(one(random), other(random), random).Won) won++;
        });
        return 100f * won / DuelCount;
    }

    /// <summary>Creates an archer who owns all arrow types.</summary>
    /// <param name="level">Level of the equipment.</param>
    /// <param name="random">Random number generator for choosing one of the arrow types in the quiver.</param>
    /// <param name="aimingError">Aiming error in degrees.</param>
    /// <param name="advantage">Equipment that is one level above <paramref name="level"/>.</param>
    private static Fighter CreateArcher(int level, Random random, float aimingError = AverageError, Advantage advantage = Advantage.Nothing)
    {
        int Level(Advantage what) => level + (advantage.HasFlag(what) ? 1 : 0);
        var own = new UpgradeLevels { Heart = Level(Advantage.Heart), Shield = Level(Advantage.Shield), Bow = Level(Advantage.Bow) };
        foreach (ArrowheadType head in ArrowKinds.Heads) own[head] = Level(Advantage.Arrows);
        return new(own, new HumanAim(aimingError), random);
    }

    /// <summary>Creates an archer with plain arrows and the given special ones.</summary>
    /// <param name="level">Level of the equipment.</param>
    /// <param name="aimingError">Aiming error in degrees.</param>
    /// <param name="special">The special arrows.</param>
    private static Fighter CreateArcherWith(int level, float aimingError, params ArrowStack[] special) =>
        new(level, level, level, new HumanAim(aimingError), [ArrowStack.CreatePlain(level), .. special]);
}
