using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Motions of a hand, shuffled like cards: each comes once before any comes again, and never twice in a row.</summary>
internal sealed class CurveDeck : IBotLogger
{
    private readonly string name;
    private readonly (Curve Curve, string Name)[] cards;
    private int next;

    /// <param name="name">What the log calls them.</param>
    /// <param name="curves">At least one.</param>
    public CurveDeck(string name, CurveSettings curves)
    {
        this.name = name;
        cards = [.. curves.Curves.Select(static (curve, i) => (curve, $"Element {i}"))];
        cards.Shuffle();
    }

    public Curve Next()
    {
        if (next == cards.Length) ShuffleAgain();
        this.LogBot($"{name}: {cards[next].Name}");
        return cards[next++].Curve;
    }

    private void ShuffleAgain()
    {
        var last = cards[^1];
        cards.Shuffle();
        next = 0;
        if (cards.Length == 1 || cards[0] != last) return;
        int other = Rnd.Random(1, cards.Length);
        (cards[0], cards[other]) = (cards[other], cards[0]);
    }
}
