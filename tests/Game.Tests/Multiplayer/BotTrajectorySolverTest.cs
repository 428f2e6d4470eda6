using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tests.Multiplayer;

public sealed class BotTrajectorySolverTest
{
    private const float Force = 13.2f, TargetRadius = 0.1f;

    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [TestCase(20, 0, true, false)]
    [TestCase(25, -5, true, false)]
    [TestCase(25, 5, false, false)]
    [TestCase(22, 3, true, true)]
    [TestCase(20, -4, false, true)]
    public void TheShotThatABotFindsHitsTheTarget(float distance, float wind, bool toTheRight, bool isArc)
    {
        PlayTerms.ForceWind(MathF.Abs(wind), MathF.Sign(wind));
        var (start, target) = BuildLevel(distance, toTheRight);
        var points = SettingsProvider.GetAimPoints() is var all && toTheRight ? all.Points : all.GetMirroredPoints();
        Vector2[] bowPoints = [.. points.Select(static p => (Vector2)p)];

        BotAimSolution? solution = null;
        BotTrajectorySolver.FindShotAsync(start, bowPoints, default, Force, toTheRight, isArc, ignoreWind: false, draw: false, result => solution = result);
        Assert.That(stage.RunUntil(() => solution is not null, timeout: 1));
        var (aim, pull, isFound) = solution!.Value;
        Assert.That(isFound);

        var arrow = new SceneObject("arrow") { Position = (start + bowPoints[(int)MathF.Round(aim * (bowPoints.Length - 1))]).To_XYz(0) }.Transform;
        var flight = new ArrowFlight(default, arrow, 0.2f, toTheRight);

        flight.Launch(MathUtils.AimToAngle(aim, toTheRight).ToRadians(), pull * Force);
        float minDistance = float.MaxValue;
        for (float time = 0; time < 6; time += 0.002f) minDistance = MathF.Min(minDistance, Vector2.Distance(flight.GetPositionAt(time), target));
        Assert.That(minDistance, Is.LessThan(TargetRadius + 0.06f));
    }

    private static (Vector2 Start, Vector2 Target) BuildLevel(float distance, bool toTheRight)
    {
        float side = toTheRight ? 1 : -1;
        AddGround(new(0, -3), new(60, 2));
        AddGround(new(-20, 10), new(2, 60));
        AddGround(new(20, 10), new(2, 60));
        AddGround(new(-distance / 2, -1), new(3.6f, 2));
        AddGround(new(distance / 2, -1), new(3.6f, 2));
        var target = new Vector2(side * distance / 2, 1.3f);
        new SceneObject("target") { Position = target.To_XYz(0), Layer = GameLayers.AITarget }.Add(new CircleCollider { Radius = TargetRadius });
        return (new(-side * distance / 2, 0), target);
    }

    private static void AddGround(Vector2 centre, Vector2 size) =>
        new SceneObject("ground") { Position = centre.To_XYz(0), Layer = GameLayers.Geometry }.Add(new BoxCollider { Size = size });
}
