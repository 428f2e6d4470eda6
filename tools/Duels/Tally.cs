using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>What came of all duels with bots of one level.</summary>
/// <param name="Turns">Of both.</param>
internal sealed record Tally(int Bot, int Duels = 0, int Turns = 0, int Shots = 0, int Hits = 0, int RivalShots = 0, int RivalHits = 0, int Wins = 0)
{
    /// <param name="duel">That is over.</param>
    /// <param name="side">The bot's.</param>
    public Tally With(Duel duel, Side side)
    {
        var rival = side.Opposite();
        return this + new Tally(
            Bot, Duels: 1, duel.Turns, duel.ShotsOf(side), duel.HitsOf(side), duel.ShotsOf(rival), duel.HitsOf(rival), Wins: duel.Winner == side ? 1 : 0);
    }

    public static Tally operator +(Tally a, Tally b) => new(
        a.Bot, a.Duels + b.Duels, a.Turns + b.Turns, a.Shots + b.Shots, a.Hits + b.Hits, a.RivalShots + b.RivalShots, a.RivalHits + b.RivalHits, a.Wins + b.Wins);

    public static void Print(IEnumerable<Tally> tallies, TextWriter output)
    {
        output.WriteLine("bot  hits  its rival's  turns of each  rival wins");
        foreach (var it in tallies)
            output.WriteLine($"{it.Bot,3} {100 * it.Hits / it.Shots,4}% {100 * it.RivalHits / it.RivalShots,11}% {it.Turns / 2f / it.Duels,14:0.0} {100 * (it.Duels - it.Wins) / it.Duels,10}%");
    }
}
