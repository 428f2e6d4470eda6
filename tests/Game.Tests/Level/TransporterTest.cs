using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Tests.Level;

public sealed class TransporterTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => StartStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>An arrow must hit the same obstacles on slow and fast computers.</summary>
    [Test]
    public void ACarriersPositionDoesNotDependOnTheFrameRate()
    {
        Vector2[] positions = [.. new[] { 30, 144 }.Select(framesPerSecond =>
        {
            stage.Dispose();
            StartStage();
            var spot = AddSpot(layout => new MoveData.LineRealTime(Route.CreateClosed(
                layout,
                new(0, 5, 1) { ControlPoint = new(2, 2) },
                new(4, 5, 2) { RestTime = 0.5f })));
            spot.Transporter.Activate();
            for (int i = 0; i < 2.5f * framesPerSecond; i++) stage.Frame(1f / framesPerSecond);
            return spot.TransporterRoot.Position.XY();
        })];
        Assert.That(positions[0].X, Is.InRange(1, 3), "the carrier is on its way back");
        Assert.That(Vector2.Distance(positions[0], positions[1]), Is.LessThan(0.05f));
    }

    [Test]
    public void ACarrierMovesAfterItsRestAndBlocksNoShotOnceItIsEmpty()
    {
        var spot = AddSpot(layout => new MoveData.LineTurnBased(Route.CreateClosed(
            layout,
            new(0, 5, 1) { RestTime = 2.5f, BlocksDirectShot = true },
            new(3, 5, 1) { RestTime = 1 })));
        float[] positions = [.. Enumerable.Range(0, 4).Select(_ =>
        {
            ObstaclesController.I.Begin();
            stage.Run(2);
            return spot.TransporterRoot.Position.X;
        })];
        Assert.That(positions, Is.EqualTo(new[] { 0f, 0, 3, 0 }).Within(0.01f));
        Assert.That(ObstaclesController.I.IsDirectShotAvailable(), Is.False);
        spot.Transporter.Obstacle!.Object.Destroy();
        stage.Frame();
        Assert.That(ObstaclesController.I.IsDirectShotAvailable());
    }

    /// <summary>A destroyed obstacle may stay visible long after its replacement has appeared.</summary>
    [Test]
    public void ANewObstacleAppearsAtTheRespawnPointAndOutlivesTheLastOne()
    {
        var spot = AddSpot(layout => new MoveData.LineRealTime(Route.CreateClosed(layout, new(0, 5, 0.3f), new(8, 5, 0.3f))), respawnAt: new(4.01f, 5));
        spot.Transporter.Activate();
        stage.Run(0.14f);
        var first = spot.Transporter.Obstacle!;
        spot.StartRespawnWait();
        first.Transform.SetParent(null);
        stage.Run(0.1f);
        Assert.That(spot.Transporter.Obstacle, Is.Null, "the same arrow could hit the new obstacle, too");
        stage.Run(0.7f);
        Assert.That(spot.Transporter.Obstacle, Is.Not.Null.And.Not.SameAs(first));
        first.Object.Destroy();
        stage.Frame();
        Assert.That(spot.IsAlive() && spot.Transporter.Obstacle.IsAlive());
    }

    [Test]
    public void ACorrectionFromTheOpponentsGameMovesTheCarrierSmoothly()
    {
        var spot = AddSpot(layout => new MoveData.LineRealTime(Route.CreateClosed(layout, new(0, 5, 4), new(8, 5, 4))));
        spot.Transporter.Activate();
        stage.Run(1);
        byte[] turnData = spot.Transporter.GetTurnData()!;
        stage.Run(1);
        float xBefore = spot.TransporterRoot.Position.X;
        spot.Transporter.SetTurnData(turnData);
        stage.Frame();
        Assert.That(spot.TransporterRoot.Position.X, Is.EqualTo(xBefore).Within(0.2f));
        stage.Run(1.5f);
        Assert.That(spot.TransporterRoot.Position.X, Is.EqualTo(2 * (1 + 1.5f)).Within(0.2f));
    }

    /// <summary>Otherwise, a fireball would play the sound of a new lap in the middle of one.</summary>
    /// <param name="lead">How far this client is ahead, in seconds. It can already have passed the next waypoint.</param>
    [Test]
    public void ACorrectionFromTheOpponentsGameStartsNoNewLap([Values(0, 0.2)] double lead)
    {
        var spot = AddSpot(layout => new MoveData.LineRealTime(Route.CreateClosed(layout, new(0, 5, 4), new(8, 5, 4), new(8, 9, 4))));
        spot.Transporter.Activate();
        stage.Run(3.9);
        byte[] turnData = spot.Transporter.GetTurnData()!;
        stage.Run(lead);
        bool isNewLap = false;
        ((LineTransporter)spot.Transporter).StepChanged += (_, _) => isNewLap = true;
        spot.Transporter.SetTurnData(turnData);
        Assert.That(isNewLap, Is.False);
    }

    private static SpotController AddSpot(Func<Transform, MoveData> move, Vector2? respawnAt = null)
    {
        var layout = new SceneObject("Layout");
        Transform? point = null;
        if (respawnAt is { } position)
        {
            point = new SceneObject("Respawn", layout.Transform).Transform;
            point.Position = new(position, 0);
        }
        return new SceneObject("Spot", layout.Transform).Add(
            new SpotController { ObstacleKind = ObstacleType.DestroyableBox, Move = move(layout.Transform), RespawnPoint = point });
    }

    private void StartStage()
    {
        stage = new HeadlessStage();
        GameTemplates.Register();
        stage.Add<RoundController>(static round => round.Enabled = false).SwitchMasterRole(true);
    }
}
