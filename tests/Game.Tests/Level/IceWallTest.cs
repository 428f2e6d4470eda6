using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Arrows;

namespace Kelthorn.Tests.Level;

public sealed class IceWallTest
{
    private const int TurnCount = 60;

    /// <summary>
    /// The clients don't exchange any messages about the wall. It changes after an even number of turns, so that both archers face the same
    /// situation.
    /// </summary>
    [TestCase(1)]
    [TestCase(2)]
    [TestCase(3)]
    public void TheWallChangesEquallyInBothGamesAfterTwoOrFourTurns(int seed)
    {
        var (states, statesInOtherGame) = (Play(seed), Play(seed));
        Assert.That(states, Is.EqualTo(statesInOtherGame));
        int[] changes = [.. Enumerable.Range(1, TurnCount - 1).Where(turn => states[turn] != states[turn - 1])];
        Assert.That(changes, Has.Length.GreaterThan(10));
        Assert.That(changes.Zip(changes.Skip(1), static (a, b) => b - a), Is.All.Matches<int>(static turns => turns is 2 or 4));
        Assert.That(states.Where(static x => x is not null), Is.All.InRange(-3f, 3f));
    }

    [Test]
    public void ArrowsStuckInTheWallDisappearWithIt()
    {
        using var range = new ShootingRange();
        var wall = AddWall(seed: 1);
        while (wall.AllowsDirectShot) wall.OnTurnPassed();
        range.Stage.Run(1.5);
        var arrow = new SceneObject("arrow", wall.Transform.Children[0]);
        while (!wall.AllowsDirectShot) wall.OnTurnPassed();
        range.Stage.Run(1.5);
        Assert.That(arrow.IsDestroyed);
    }

    /// <summary>Returns the wall's x coordinate after each turn, or null if there is no wall.</summary>
    private static float?[] Play(int seed)
    {
        using var range = new ShootingRange();
        var wall = AddWall(seed);
        return [.. Enumerable.Range(0, TurnCount).Select(_ =>
        {
            wall.OnTurnPassed();
            range.Stage.Run(1.5);
            return wall.AllowsDirectShot ? (float?)null : wall.Transform.Children[0].Position.X;
        })];
    }

    private static IceWall AddWall(int seed)
    {
        RoundController.I.SetRandomSeed(Side.Left, seed);
        ObstaclesController.I.BuildFromParams([new("IceWall")]);
        var wall = ObstaclesController.I.InstalledObjects[0].Get<IceWall>()!;
        wall.Activate();
        return wall;
    }
}
