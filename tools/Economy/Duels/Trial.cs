namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Simulates thousands of duels, and prints how much equipment, arrows and bots influence who wins.</summary>
internal sealed class Trial(TextWriter output)
{
    private const int Duels = 10000;

    /// <summary>Aiming error of a good player, in degrees.</summary>
    private const float Good = 3;

    /// <summary>Aiming error of an average player, in degrees. About half of the shots are hits.</summary>
    private const float Middling = 4.8f;

    /// <summary>Equipment of an archer that is one level higher than the opponent's.</summary>
    [Flags]
    private enum Ahead { Nothing = 0, Heart = 1, Shield = 2, Bow = 4, Arrows = 8, All = 15 }

    public void Run()
    {
        Lengths();
        LevelsAhead();
        SpecialArrows();
        Bots();
    }

    /// <summary>Prints how long duels between equal archers take.</summary>
    private void Lengths()
    {
        output.WriteLine("equal archers: turns per archer until one is defeated (10th, 25th, 50th, 75th and 90th percentile)");
        output.WriteLine("     error  level 1            level 8            level 15           hits");
        foreach (float hand in new[] { Good, Middling, 6 })
        {
            output.Write($"{hand,6:0.0} deg");

            int shots = 0, hits = 0;
            foreach (int level in new[] { 1, 8, 15 })
            {
                List<int> turns = [];
                Repeat(chance =>
                {
                    Fighter a = Archer(level, chance, hand), b = Archer(level, chance, hand);
                    turns.Add((Duel.Fight(a, b, chance).Turns + 1) / 2);
                    shots += a.Shots;
                    hits += a.Hits;
                });

                turns.Sort();
                var percentiles = new[] { 0.1f, 0.25f, 0.5f, 0.75f, 0.9f }.Select(fraction => $"{turns[(int)(fraction * Duels)],2}");
                output.Write($"   {string.Join(" ", percentiles)}  ");
            }
            output.WriteLine($"  {100 * hits / shots}%");
        }
    }

    /// <summary>Prints how often an archer wins if some of the equipment is one level higher.</summary>
    private void LevelsAhead()
    {
        output.WriteLine("\nwins out of 100 with one level more, against an equally good player");
        output.WriteLine("  from level   heart  shield     bow  arrows  all four");
        foreach (int level in new[] { 1, 2, 4, 8, 12 })
        {
            output.Write($"{level,8}    ");
            foreach (Ahead ahead in new[] { Ahead.Heart, Ahead.Shield, Ahead.Bow, Ahead.Arrows, Ahead.All })
            {
                output.Write($"{Wins(chance => Archer(level, chance, ahead: ahead), chance => Archer(level, chance)),8:0}");
            }
            output.WriteLine();
        }
    }

    /// <summary>Prints how often an archer with special arrows wins against an archer with plain ones.</summary>
    private void SpecialArrows()
    {
        output.WriteLine("\nwins out of 100 with three special arrows against plain ones, for a good, an average and a poor player");
        output.WriteLine("                     level 1         |   level 8         |   level 15");
        foreach (ArrowKind kind in ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty))
        {
            string Hands(int level) => string.Concat(new[] { Good, Middling, 7 }.Select(hand =>
                $"{Wins(_ => Equipped(level, hand, new Stack(kind, level, 3)), _ => Equipped(level, hand)),5:0}"));

            output.WriteLine($"  {kind.Head,-8} {kind.Slot,-7} {Hands(1)}   |{Hands(8)}   |{Hands(15)}");
        }
    }

    /// <summary>Prints how well bots of each difficulty play.</summary>
    private void Bots()
    {
        output.WriteLine("\nbots: hits, and how often a good, an average and a poor player beat them");
        for (int difficulty = 1; difficulty <= BotSkill.Difficulties; difficulty++)
        {
            int shots = 0, hits = 0;
            List<float> wins = [];
            foreach (float hand in new[] { 3.5f, Middling, 6.5f })
            {
                int won = 0;
                Repeat(chance =>
                {
                    Fighter person = Equipped(3, hand), bot = new(3, 3, 3, new BotAim(new(difficulty), chance), Stack.Plain(3));
                    if (Duel.Fight(person, bot, chance).Won) won++;
                    shots += bot.Shots;
                    hits += bot.Hits;
                });
                wins.Add(100f * won / Duels);
            }
            output.WriteLine($"  {difficulty,2} {100 * hits / shots,4}%   {string.Concat(wins.Select(w => $"{w,5:0}"))}");
        }
    }

    /// <summary>Simulates many duels. All calls start with the same random numbers, so that their results can be compared.</summary>
    private static void Repeat(Action<Random> duel)
    {
        var chance = new Random(7);
        for (int i = 0; i < Duels; i++) duel(chance);
    }

    /// <summary>Returns the percentage of duels that the first archer wins.</summary>
    /// <param name="one">Creates the first archer for each duel.</param>
    /// <param name="other">Creates the opponent for each duel.</param>
    private static float Wins(Func<Random, Fighter> one, Func<Random, Fighter> other)
    {
        int won = 0;
        Repeat(chance =>
        {
            if (Duel.Fight(one(chance), other(chance), chance).Won) won++;
        });
        return 100f * won / Duels;
    }

    /// <summary>Creates an archer who owns all arrows.</summary>
    /// <param name="level">Level of the equipment.</param>
    /// <param name="chance">Random generator that chooses one of the arrows.</param>
    /// <param name="hand">Aiming error in degrees.</param>
    /// <param name="ahead">Equipment that is one level higher.</param>
    private static Fighter Archer(int level, Random chance, float hand = Middling, Ahead ahead = Ahead.Nothing)
    {
        int Level(Ahead what) => level + (ahead.HasFlag(what) ? 1 : 0);
        var own = new Levels { Heart = Level(Ahead.Heart), Shield = Level(Ahead.Shield), Bow = Level(Ahead.Bow) };
        foreach (ArrowheadType head in ArrowKinds.Heads) own[head] = Level(Ahead.Arrows);
        return new(own, new Hand(hand), chance);
    }

    /// <summary>Creates an archer who only has plain arrows and some special ones.</summary>
    /// <param name="level">Level of the equipment.</param>
    /// <param name="hand">Aiming error in degrees.</param>
    /// <param name="special">The special arrows.</param>
    private static Fighter Equipped(int level, float hand, params Stack[] special) =>
        new(level, level, level, new Hand(hand), [Stack.Plain(level), .. special]);
}
