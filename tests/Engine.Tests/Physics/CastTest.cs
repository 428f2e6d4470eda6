using System.Numerics;

namespace Kelthorn.Engine.Tests;

[TestFixture(false)]
[TestFixture(true)]
public sealed class CastTest(bool areCollisionsDisabled)
{
    private const int AllLayers = -1;
    private HeadlessStage stage = null!;

    private Physics Physics => stage.Stage.Physics;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        for (int pair = 0; areCollisionsDisabled && pair < 32 * 32; pair++) Physics.SetCollision(pair / 32, pair % 32, false);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    private static Collider CreateCollider(string kind) => kind switch
    {
        "circle" => new CircleCollider { Radius = 1, Offset = new(2, 0) },
        "capsule" => new CapsuleCollider { Start = new(1.5f, 0), End = new(2.5f, 0), Radius = 0.5f },
        "box" => new BoxCollider { Offset = new(2, 0), Size = new(2, 1) },
        _ => new PolygonCollider { Points = [new(1, -0.5f), new(3, -0.5f), new(3, 0.5f), new(1, 0.5f)] },
    };

    private static Collider AddDisc(float x, float radius = 0.5f, int layer = 0) =>
        new SceneObject($"disc at {x}") { Position = new(x, 0, 0), Layer = layer }.Add(new CircleCollider { Radius = radius });

    /// <summary>
    /// Casts lines through a collider after moving, mirroring, scaling and rotating its object. Every shape extends from x = 1 to x = 3 in
    /// local space.
    /// </summary>
    [Test]
    public void LinesHitCollidersWhereTheirObjectsAre([Values("circle", "capsule", "box", "polygon")] string kind)
    {
        var parent = new SceneObject("parent").Transform;
        var target = new SceneObject("thing", parent);
        var collider = target.Add(CreateCollider(kind));
        (string What, Action Move, float Left, float Right, float Y)[] cases =
        [
            ("unchanged", () => { }, 1, 3, 0),
            ("moved, also in depth", () => target.Position = new(5, 2, 0.3f), 6, 8, 2),
            ("facing left", () => target.Transform.LocalRotation = Angles.Euler(new(0, 180, 0)), 2, 4, 2),
            ("mirrored and twice as large", () => parent.LocalScale = new(-2, 2, 2), -8, -4, 4),
            ("rotated by half a turn", () => (parent.LocalScale, target.Transform.LocalAngle) = (Vector3.One, 180), 2, 4, 2),
            ("moved with its parent", () => parent.LocalPosition = new(1, -2, 0), 3, 5, 0),
        ];

        foreach (var (description, move, left, right, y) in cases)
        {
            move();
            bool isHit = Physics.LineCast(new(left - 10, y), new(right + 10, y), AllLayers, out var hit);
            Physics.LineCast(new(right + 10, y), new(left - 10, y), AllLayers, out var reverseHit);
            Assert.Multiple(() =>
            {
                Assert.That(isHit && hit.Collider == collider, description);
                Assert.That(
                    new[] { hit.Point.X, hit.Normal.X, hit.Distance, reverseHit.Point.X },
                    Is.EqualTo(new[] { left, -1, 10, right }).Within(0.002), description);
                Assert.That(new[] { collider.Bounds.Left, collider.Bounds.Right }, Is.EqualTo(new[] { left, right }).Within(0.002), description);
                Assert.That(Vector2.Distance(collider.ClosestPoint(new(left - 3, y)), new(left, y)), Is.LessThan(0.002f), description);
            });
        }
    }

    [Test]
    public void ALineThatStartsInsideAColliderHitsTheNextOne()
    {
        AddDisc(0, radius: 2);
        var behind = AddDisc(5);
        Physics.LineCast(default, new(10, 0), AllLayers, out var hit);
        Assert.That(hit.Collider, Is.EqualTo(behind));
        Assert.That(hit.Distance, Is.EqualTo(4.5f).Within(0.001));
        Assert.That(Physics.LineCast(new(5, 0), new(5, 0), AllLayers, out _), Is.False, "a line without length hits nothing");
    }

    [Test]
    public void HitsAreSortedByDistance()
    {
        float[] positions = [7, 2, 9, 4];
        foreach (float x in positions) AddDisc(x);
        Assert.That(
            Physics.LineCastAll(default, new(20, 0), AllLayers).Select(hit => hit.Distance),
            Is.EqualTo(new[] { 1.5f, 3.5f, 6.5f, 8.5f }).Within(0.001));
        Assert.That(Physics.LineCastAll(default, new(20, 0), AllLayers, new Hit[2]), Is.EqualTo(2));
    }

    [Test]
    public void ChangesOfLayerAndActivationApplyImmediately()
    {
        var disc = AddDisc(5, layer: 8);
        bool IsHit(int mask) => Physics.LineCast(default, new(10, 0), mask, out _);
        Assert.That((IsHit(1 << 8), IsHit(~(1 << 8))), Is.EqualTo((true, false)));

        disc.Object.Layer = Layers.IgnoreRaycast;
        Assert.That((IsHit(1 << 8), IsHit(Layers.DefaultCastMask)), Is.EqualTo((false, false)));
        disc.Object.Layer = 8;

        disc.Enabled = false;
        Assert.That(IsHit(1 << 8), Is.False);
        disc.Enabled = true;
        disc.Object.SetActive(false);
        Assert.That(IsHit(1 << 8), Is.False);
    }

    [Test]
    public void OverlapsFindOnlyTheCollidersTheyTouch()
    {
        var (near, far) = (AddDisc(0), AddDisc(3));
        near.IsTrigger = true;
        Assert.Multiple(() =>
        {
            Assert.That(Physics.OverlapCircle(new(1, 0), 0.6f, AllLayers), Is.EqualTo(new[] { near }));
            Assert.That(Physics.OverlapCircle(new(1.5f, 0), 1.1f, AllLayers), Is.EqualTo(new[] { near, far }));
            Assert.That(Physics.TouchesCircle(new(1.5f, 0), 0.9f, AllLayers), Is.False);
            Assert.That(Physics.OverlapBox(new(1.5f, 1.5f), new(0.2f, 4), 0, AllLayers), Is.Empty);
            Assert.That(Physics.OverlapBox(new(1.5f, 1.5f), new(0.2f, 4), 45, AllLayers), Is.EqualTo(new[] { far }));
            Assert.That(Physics.OverlapCapsule(new(0, 1), new(0, 2), 0.6f, AllLayers), Is.EqualTo(new[] { near }));
        });
    }

    [Test]
    public void LineCastsAllocateNoMemory()
    {
        for (int i = 0; i < 30; i++) AddDisc(i);
        var mover = new SceneObject("mover");

        void CastLines()
        {
            mover.Position += Vector3.UnitX;
            Physics.LineCast(default, new(40, 1), AllLayers, out _);
            Physics.LineCast(new(0, 0.4f), new(40, 0.4f), AllLayers, out _);
        }

        CastLines();
        long allocatedBefore = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++) CastLines();
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - allocatedBefore, Is.Zero);
    }
}
