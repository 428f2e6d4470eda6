using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Tools.Duels;

namespace Kelthorn.Tools.Tests;

public class DuelTests
{
    [Test]
    public void DuelsComeToAnEndWithoutErrors()
    {
        Duelist good = new(Bot: null, Error: 2), poor = new(Bot: null, Error: 12);

        Outcome[] duels = [.. Enumerable.Range(0, 5).Select(seed =>
            Arena.Fight(seed, _ => new(good, poor, Side.Left, new(World.Swamp + seed, 22, "Prefabs/Obstacles/Open"))))];

        Assert.That(duels.SelectMany(duel => duel.Problems), Is.Empty);
        Assert.That(duels.All(duel => duel.Turns.Any(turn => turn is { IsHit: true, Shooter: Side.Left })));
        Assert.That(duels.Count(duel => duel.IsWon), Is.GreaterThanOrEqualTo(4), "the better archer wins");
    }

    [Test]
    public void SeedAloneDecidesHowABattleGoes()
    {
        var trial = new BotTrial(person: null);
        string Play(int seed) => Arena.Fight(seed, trial.Arrange).Course;
        int[] seeds = [9, 19, 29];                          // these seeds have good bots, which makes the battles short

        string[] courses = [.. seeds.Select(Play)], again = [.. seeds.Reverse().Select(Play).Reverse()];

        Assert.That(again, Is.EqualTo(courses));
        Assert.That(courses, Is.Unique);
    }
}
