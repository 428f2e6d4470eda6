using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Shuffled curves for a bot's aim wobble. Each curve is used once before any is repeated, and never twice in a row unless it is the only
/// one.
/// </summary>
internal sealed class CurveDeck : IBotLogger
{
    private readonly string name;
    private readonly (Curve Curve, string Name)[] cards;
    private int nextIndex;

    /// <summary>Creates a deck with the curves in random order.</summary>
    /// <param name="name">Name of the deck in the log.</param>
    /// <param name="curves">The curves to shuffle. There must be at least one.</param>
    public CurveDeck(string name, CurveSettings curves)
    {
        this.name = name;
        cards = [.. curves.Curves.Select(static (curve, i) => (curve, $"Element {i}"))];
        cards.Shuffle();
    }

    /// <summary>Returns the next curve. Reshuffles the deck once all curves have been used.</summary>
    public Curve Next()
    {
        if (nextIndex == cards.Length) ShuffleAgain();
        this.LogBot($"{name}: {cards[nextIndex].Name}");
        return cards[nextIndex++].Curve;
    }

    private void ShuffleAgain()
    {
        var last = cards[^1];
        cards.Shuffle();
        nextIndex = 0;
        if (cards.Length == 1 || cards[0] != last) return;

        int other = Rnd.Random(1, cards.Length);
        (cards[0], cards[other]) = (cards[other], cards[0]);
    }
}
