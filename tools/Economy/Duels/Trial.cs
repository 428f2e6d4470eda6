namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Thousands of duels that answer one question each.</summary>
internal sealed class Trial(TextWriter output)
{
    private const int Duels = 10000;
    private const float Good = 3, Middling = 4.8f; // degrees; the latter hits every second shot

    /// <summary>What an archer may have one level more of.</summary>
    [Flags]
    private enum Ahead { Nothing = 0, Heart = 1, Shield = 2, Bow = 4, Arrows = 8, All = 15 }

    public void Run()
    {
        Lengths();
        LevelsAhead();
        SpecialArrows();
        Bots();
    }

    private void Lengths()
    {
        output.WriteLine("equal archers: turns of each until one falls (a tenth, a quarter, half, three quarters, nine tenths need no more)");
        output.WriteLine("  errs by   level 1            level 8            level 15           hits");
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
                output.Write($"   {string.Join(" ", new[] { 0.1f, 0.25f, 0.5f, 0.75f, 0.9f }.Select(part => $"{turns[(int)(part * Duels)],2}"))}  ");
            }
            output.WriteLine($"  {100 * hits / shots}%");
        }
    }

    private void LevelsAhead()
    {
        output.WriteLine("\none level more wins so many of 100 duels against an equal hand");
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

    private void SpecialArrows()
    {
        output.WriteLine("\nthree arrows of a kind, against plain ones alone, win so many of 100; with a good, a middling and a poor hand");
        output.WriteLine("                     level 1         |   level 8         |   level 15");
        foreach (ArrowKind kind in ArrowKinds.All.Where(a => a.Head != ArrowheadType.Empty))
        {
            string Hands(int level) => string.Concat(new[] { Good, Middling, 7 }.Select(hand =>
                $"{Wins(_ => Equipped(level, hand, new Stack(kind, level, 3)), _ => Equipped(level, hand)),5:0}"));

            output.WriteLine($"  {kind.Head,-8} {kind.Slot,-7} {Hands(1)}   |{Hands(8)}   |{Hands(15)}");
        }
    }

    private void Bots()
    {
        output.WriteLine("\nbots: hits, and how often a good, a middling and a poor hand beat them");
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

    private static void Repeat(Action<Random> duel)
    {
        var chance = new Random(7);
        for (int i = 0; i < Duels; i++) duel(chance);
    }

    /// <summary>How many of 100 duels the first one wins.</summary>
    private static float Wins(Func<Random, Fighter> one, Func<Random, Fighter> other)
    {
        int won = 0;
        Repeat(chance =>
        {
            if (Duel.Fight(one(chance), other(chance), chance).Won) won++;
        });
        return 100f * won / Duels;
    }

    /// <summary>Somebody who owns every arrow.</summary>
    private static Fighter Archer(int level, Random chance, float hand = Middling, Ahead ahead = Ahead.Nothing)
    {
        int Level(Ahead what) => level + (ahead.HasFlag(what) ? 1 : 0);
        var own = new Levels { Heart = Level(Ahead.Heart), Shield = Level(Ahead.Shield), Bow = Level(Ahead.Bow) };
        foreach (ArrowheadType head in ArrowKinds.Heads) own[head] = Level(Ahead.Arrows);
        return new(own, new Hand(hand), chance);
    }

    private static Fighter Equipped(int level, float hand, params Stack[] special) =>
        new(level, level, level, new Hand(hand), [Stack.Plain(level), .. special]);
}
