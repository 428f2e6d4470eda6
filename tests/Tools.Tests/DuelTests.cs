using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Tools.Duels;

namespace Kelthorn.Tools.Tests;

public class DuelTests
{
    [Test]
    public void DuelsComeToAnEndWithoutErrors()
    {
        using var arena = new Arena();
        Duelist good = new(Bot: null, Error: 2), poor = new(Bot: null, Error: 12);
        int wins = 0;
        for (int seed = 0; seed < 5; seed++)
        {
            var duel = arena.Fight(seed, good, poor, World.Swamp + seed);
            Assert.That(duel.HitsOf(Side.Left), Is.Positive);
            if (duel.Winner == Side.Left) wins++;
        }
        Assert.That(arena.Errors, Is.Empty);
        Assert.That(wins, Is.GreaterThanOrEqualTo(4), "the better archer wins");
    }
}
