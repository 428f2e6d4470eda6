using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Tools.Duels;

namespace Kelthorn.Tools.Tests;

public class DuelTests
{
    [Test]
    public void DuelsEndWithoutErrors()
    {
        Duelist good = new(BotLevel: null, AimingError: 2), poor = new(BotLevel: null, AimingError: 12);

        SimulationResult[] duels = [.. Enumerable.Range(0, 5).Select(seed =>
            BattleSimulator.Fight(seed, _ => new(good, poor, Side.Left, new(World.Swamp + seed, 22, "Prefabs/Obstacles/Open"))))];

        Assert.That(duels.SelectMany(duel => duel.Problems), Is.Empty);
        Assert.That(duels.All(duel => duel.Turns.Any(turn => turn is { IsHit: true, Shooter: Side.Left })));
        Assert.That(duels.Count(duel => duel.IsWon), Is.GreaterThanOrEqualTo(4), "the better archer wins");
    }

    [Test]
    public void TheSameSeedAlwaysGivesTheSameBattle()
    {
        var trial = new BotTrial(player: null);
        string Play(int seed) => BattleSimulator.Fight(seed, trial.CreateEncounter).Transcript;
        int[] seeds = [9, 19, 29];                          // these seeds produce skilled bots, which keeps the battles short

        string[] courses = [.. seeds.Select(Play)], repeatedCourses = [.. seeds.Reverse().Select(Play).Reverse()];

        Assert.That(repeatedCourses, Is.EqualTo(courses));
        Assert.That(courses, Is.Unique);
    }
}
