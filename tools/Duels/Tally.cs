using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>What came of all duels with bots of one level.</summary>
internal sealed class Tally(int bot)
{
    private int turns, shots, hits, rivalShots, rivalHits, wins;

    public int Bot => bot;

    public int Duels { get; private set; }

    /// <param name="duel">That is over.</param>
    /// <param name="side">The bot's.</param>
    public void Add(Duel duel, Side side)
    {
        var rival = side.Opposite();
        Duels++;
        turns += duel.Turns;
        (shots, hits) = (shots + duel.ShotsOf(side), hits + duel.HitsOf(side));
        (rivalShots, rivalHits) = (rivalShots + duel.ShotsOf(rival), rivalHits + duel.HitsOf(rival));
        if (duel.Winner == side) wins++;
    }

    public static void Print(IEnumerable<Tally> tallies, TextWriter output)
    {
        output.WriteLine("bot  hits  its rival's  turns of each  rival wins");
        foreach (var it in tallies)
            output.WriteLine($"{it.Bot,3} {100 * it.hits / it.shots,4}% {100 * it.rivalHits / it.rivalShots,11}% {it.turns / 2f / it.Duels,14:0.0} {100 * (it.Duels - it.wins) / it.Duels,10}%");
    }
}
