using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;
using Morvek.Common;

namespace Kelthorn.Tests.Level;

public sealed class LevelSyncTest
{
    private static readonly string[] layouts =
    [
        "SwampFeast", "CastleCrates", "CastleLift", "IceBoth", "JungleBoth", "Workbench", "VulcanPair", "VulcanRocks", "BossIce", "BossVulcan",
    ];

    /// <summary>Simulates the same battle on two clients, one running at 30 frames per second and the other at 144.</summary>
    [TestCaseSource(nameof(layouts))]
    public void BothGamesShowTheSameObstaclesInTheSamePositions(string layout)
    {
        var (slow, fast) = (Play(layout, 30), Play(layout, 144));
        Assert.That(fast.StartData, Is.EqualTo(slow.StartData));
        Assert.That(fast.Positions.Keys, Is.EqualTo(slow.Positions.Keys).And.Not.Empty);
        foreach (var (id, position) in slow.Positions) Assert.That(Vector2.Distance(position, fast.Positions[id]), Is.LessThan(0.15f), $"{id} of {layout}");
    }

    /// <summary>A slow opponent's client is many fixed steps behind when it learns that the arrow has left the level.</summary>
    [Test]
    public void TheOpponentAlsoSeesTheSplashOfAnArrow()
    {
        using var duel = new PlayedDuel("Open");
        var arrow = ArrowFactory.Create(ArrowheadType.Empty, level: 1, bowLevel: 1, duel.Shooter);
        arrow.Transform.Position = new(0, 4, 0);
        arrow.Launch(-MathF.PI / 2, 12, withSound: false);
        RoundController.I.SwitchMasterRole(false);
        float edge = LevelController.I.Bounds.Bottom;
        Assert.That(duel.Stage.RunUntil(() => arrow.Flight.GetPositionAt(arrow.Flight.FlightTime + 10 * Time.FixedDelta).Y < edge, timeout: 2));
        Assert.That(arrow.GetPosition2D().Y, Is.GreaterThan(edge));
        arrow.OnOutOfBounds();
        Assert.That(ActorsCounter.I.Names, Does.Contain(nameof(SwampBack)));
    }

    /// <summary>
    /// Each client learns at another moment of the flight that the arrow has left the level. This one crosses the side just above the bottom
    /// edge, so there is no splash.
    /// </summary>
    [Test]
    public void BothPlayersAgreeWhereAnArrowLeavesTheLevel([Values(-0.1f, 0, 0.02f, 0.1f)] float delay)
    {
        using var duel = new PlayedDuel("Open");
        var arrow = ArrowFactory.Create(ArrowheadType.Empty, level: 1, bowLevel: 1, duel.Shooter);
        var bounds = LevelController.I.Bounds;
        arrow.Transform.Position = new(bounds.Right - 3, bounds.Bottom + 3.4f, 0);
        arrow.Launch(-MathF.PI / 4, 12, withSound: false);
        RoundController.I.SwitchMasterRole(false);
        Assert.That(duel.Stage.RunUntil(() => arrow.Flight.GetPositionAt(arrow.Flight.FlightTime - delay).X > bounds.Right, timeout: 2));
        arrow.OnOutOfBounds();
        Assert.That(arrow.GetPosition2D().X, Is.EqualTo(bounds.Right).Within(0.02f));
        Assert.That(ActorsCounter.I.Names, Does.Not.Contain(nameof(SwampBack)));
    }

    private static (byte[][] StartData, SortedDictionary<uint, Vector2> Positions) Play(string layout, int framesPerSecond)
    {
        using var duel = new PlayedDuel(layout);
        var level = ObstaclesController.I;
        byte[][] data = [.. level.GetStartObstData().Concat(level.GetStartTranspData()).Select(static item => item.Bytes ?? [])];
        for (int turn = 0; turn < 3; turn++)
        {
            for (int i = 0; i < 4 * framesPerSecond; i++) duel.Stage.Frame(1.0 / framesPerSecond);
            level.Begin();
            level.NotifyTurnPassed();
        }
        SortedDictionary<uint, Vector2> positions = [];
        for (uint id = 1; id < 30; id++)
            if (level.GetObstacle(id) is { } obstacle and not ArcherShield)
                positions[id] = obstacle.Transform.Position.XY();
        return (data, positions);
    }
}
