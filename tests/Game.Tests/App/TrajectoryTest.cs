using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Tests.App;

public sealed class TrajectoryTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static SceneObject AddBox(string name, Vector3 at, Vector2 size, int layer, Transform? parent = null)
    {
        var box = new SceneObject(name, parent) { Layer = layer };
        box.Transform.Position = at;
        box.Add(new BoxCollider { Size = size });
        return box;
    }

    [Test]
    public void ATraceFindsTheFirstObstacleOnItsPath()
    {
        var ground = AddBox("ground", new(0, -5, 0), new(200, 2), GameLayers.Geometry);
        var wall = AddBox("wall", new(30, 0, 0), new(2, 40), GameLayers.Obstacle);
        stage.Frame();

        var hit = MathUtils.TraceTrajectory(Vector2.Zero, 20, MathF.PI / 4, 5, 0, GameLayers.GeometryObstacleAITargetMask, draw: false);
        Assert.That((hit.Collider?.Object, hit.Point.X), Is.EqualTo((wall, 29f)));
        hit = MathUtils.TraceTrajectory(Vector2.Zero, 20, MathF.PI / 4, 5, 0, GameLayers.HitBoxGeometryMask, draw: true);
        Assert.That(hit.Collider?.Object, Is.SameAs(ground));
        // The arrow would fly 80 units on level ground. It lands a little further away, because the ground is at y = -4.
        Assert.That(hit.Point.X, Is.EqualTo(83.8f).Within(0.5f));
    }

    [TestCase(20, 0, 10, TestName = "Beyond the distance")]
    [TestCase(20, 90, 10, TestName = "Straight up")]
    [TestCase(0, 45, 10, TestName = "Without speed")]
    public void ATraceThatHitsNothingEnds(float speed, float degrees, float distance)
    {
        AddBox("far away", new(300, 0, 0), new(2, 4000), GameLayers.Geometry);
        stage.Frame();
        var hit = MathUtils.TraceTrajectoryWithin(-1, false, Vector2.Zero, speed, degrees * Angles.ToRadians, 5, 0, distance, SKColors.Red);
        Assert.That(hit.Collider, Is.Null);
    }

    [Test]
    public void ArrowsStickToWhatTheyHit()
    {
        var body = new SceneObject("body") { Layer = GameLayers.Bones }.Transform;
        var chest = AddBox("chest", new(10, 0, 1), new(2, 2), GameLayers.HitBox, body);
        var wall = AddBox("wall", new(20, 0, 3), new(2, 20), GameLayers.Obstacle);
        stage.Frame();

        foreach (var (mask, parent, z) in new[] { (GameLayers.HitBoxShieldHatMask, body, 0), (GameLayers.GeometryObstacleAITargetMask, wall.Transform, 3.01f) })
        {
            Assert.That(stage.Stage.Physics.LineCast(Vector2.Zero, new(50, 0), mask, out var hit));
            var arrow = new SceneObject("arrow").Transform;
            var tip = new SceneObject("tip", arrow);
            arrow.Position = new(hit.Point, 0);
            hit.AttachToHit(arrow);
            Assert.That((arrow.Parent, tip.Layer), Is.EqualTo((parent, parent.Object.Layer)));
            Assert.That(Vector3.Distance(arrow.Position, new(hit.Point, z)), Is.LessThan(1e-4f));
        }
        Assert.That(chest.IsAlive());
    }
}
