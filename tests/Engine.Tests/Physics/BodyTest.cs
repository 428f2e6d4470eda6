using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class BodyTest
{
    private HeadlessStage stage = null!;

    private Physics Physics => stage.Stage.Physics;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    private sealed class ContactRecorder(List<string> events) : Component
    {
        protected internal override void OnContact(Contact contact) => events.Add($"{Name} hit {contact.Other.Name}");
        protected internal override void OnTriggerEntered(Collider own, Collider other) => events.Add($"{Name} met {other.Name}");
        protected internal override void OnTriggerLeft(Collider own, Collider other) => events.Add($"{Name} left {other.Name}");
    }

    private static SceneObject AddFloor(int layer = 0)
    {
        var floor = new SceneObject("floor") { Layer = layer };
        floor.Add(new BoxCollider { Size = new(60, 2), Offset = new(0, -1) });
        return floor;
    }

    private static Body AddCrate(float y = 0.25f, float x = 0)
    {
        var crate = new SceneObject("crate") { Position = new(x, y, 0.7f) };
        crate.Add(new BoxCollider { Size = new(0.5f) });
        return crate.Add<Body>();
    }

    [Test]
    public void ABodyFallsAndRestsOnTheFloor()
    {
        AddFloor();
        var crate = AddCrate(y: 3);
        stage.Run(0.5);
        Assert.That(crate.Velocity.Y, Is.EqualTo(-4.75f).Within(0.2f));
        Assert.That(stage.RunUntil(() => crate.IsAsleep, timeout: 5));
        var position = crate.Object.Position;
        Assert.That(new[] { position.X, position.Y, position.Z }, Is.EqualTo(new[] { 0, 0.25f, 0.7f }).Within(0.02));
    }

    /// <summary>
    /// Round bodies that fell on each other used to get invalid positions. This affected one in fifteen heaps within a second.
    /// </summary>
    [Test]
    public void HeapsOfRoundBodiesKeepValidPositions()
    {
        for (int heap = 0; heap < 80; heap++)
        {
            var random = new Random(heap);
            var scene = new SceneObject("scene").Transform;
            new SceneObject("floor", scene).Add(new BoxCollider { Size = new(60, 2), Offset = new(0, -1) });

            for (int i = 0; i < 40; i++)
            {
                var piece = new SceneObject("piece", scene) { Position = new(random.NextSingle() * 2 - 1, 1 + random.NextSingle() * 6, 0) };
                piece.Add(new CapsuleCollider { Radius = 0.1f });
                piece.Add<Body>();
            }

            stage.Run(1.2);
            Assert.That(scene.Children.All(piece => float.IsFinite(piece.Position.X + piece.Position.Y)), $"heap {heap}");
            scene.Object.DestroyNow();
        }
    }

    /// <summary>An impulse used to be lost if the body fell asleep in the same physics step.</summary>
    [Test]
    public void AnImpulseIsNeverLost()
    {
        AddFloor();
        var crates = Enumerable.Range(0, 40).Select(i => AddCrate(x: i * 1.2f - 24)).ToArray();
        for (int i = 0; i < 30; i++) stage.Frame(Time.FixedDelta);
        for (int i = 0; i < crates.Length; i++)
        {
            crates[i].AddImpulse(new(0, 3));
            stage.Frame(Time.FixedDelta);
            if (i > 0)
                Assert.That(crates[i - 1].Object.Position.Y, Is.GreaterThan(0.27f), $"pushed after {29 + i} steps");
        }
    }

    [Test]
    public void AKinematicBodyStaysWhereItsObjectIs()
    {
        var crate = AddCrate(y: 5);
        crate.Velocity = new(6, 0);
        stage.Run(0.3);
        crate.IsKinematic = true;
        stage.Run(0.05);                                    // interpolation still moves the object to its position at the last step
        var position = crate.Object.Position;
        stage.Run(0.3);
        Assert.That(crate.Object.Position, Is.EqualTo(position));

        crate.Object.Position = new(-3, 1, 0);
        Assert.That(Physics.TouchesCircle(new(-3, 1), 0.01f, -1));
        crate.IsKinematic = false;
        stage.Run(0.3);
        Assert.That((crate.Object.Position.X, crate.Velocity.X), Is.EqualTo((-3f, 0f)));
        Assert.That(crate.Object.Position.Y, Is.LessThan(0.7f));
    }

    /// <summary>
    /// When an arrow glances off an obstacle, physics takes over its movement, and it receives an impulse in the same frame. Its collider
    /// is also enabled in that frame, which changes its moment of inertia.
    /// </summary>
    [Test]
    public void ABodyCanBeReleasedAndPushedInTheSameFrame()
    {
        var arrow = new SceneObject("arrow") { Position = new(0, 5, 0) };
        var shaft = arrow.Add(new BoxCollider { Size = new(1.2f, 0.1f), Enabled = false });
        var body = arrow.Add(new Body { IsKinematic = true, Mass = 2 });
        stage.Run(0.1);

        body.IsKinematic = false;
        body.Velocity = new(8, 2);
        shaft.Enabled = true;
        body.AddImpulse(new(2, -2));
        body.AddSpinImpulse(1);

        float inertia = 2 * (1.2f * 1.2f + 0.1f * 0.1f) / 12;
        Assert.That(body.Velocity, Is.EqualTo(new Vector2(9, 1)));
        Assert.That(body.Spin, Is.EqualTo(1 / inertia).Within(0.001f));
        body.AddImpulse(new(0, -1), new(0.5f, 5));
        Assert.That(body.Spin, Is.EqualTo(0.5f / inertia).Within(0.001f));

        stage.Run(0.2);
        Assert.That(arrow.Position.X, Is.InRange(1.5f, 1.9f));
    }

    [Test]
    public void ABodyContinuesFromItsObjectsNewPosition()
    {
        var crate = AddCrate(y: 5);
        stage.Run(0.2);
        float speed = crate.Velocity.Y;
        crate.Object.Position = new(4, 9, 0);
        stage.Frame(0.001);
        Assert.That(Physics.TouchesCircle(new(4, 9), 0.01f, -1));
        stage.Frame();
        stage.Frame();
        Assert.That(crate.Object.Position.X, Is.EqualTo(4));
        Assert.That(crate.Object.Position.Y, Is.InRange(8.8f, 9));
        Assert.That(crate.Velocity.Y, Is.LessThan(speed));
    }

    /// <summary>A resting body is asleep, so losing its support has to wake it. Otherwise it would hang in mid-air.</summary>
    [Test]
    public void ARestingBodyFallsWhenItLosesItsSupport([Values("layers", "layer", "trigger", "off", "moved")] string change)
    {
        var floor = AddFloor(layer: 5);
        var crate = AddCrate();
        Assert.That(stage.RunUntil(() => crate.IsAsleep, timeout: 5));
        crate.Object.Position = crate.Object.Position;
        stage.Frame(Time.FixedDelta);
        Assert.That(crate.IsAsleep, "assigning the same position doesn't wake the body");

        switch (change)
        {
            case "layers": Physics.SetCollision(5, 0, false); break;
            case "layer": Physics.SetCollision(6, 0, false); floor.Layer = 6; break;
            case "trigger": floor.Get<Collider>()!.IsTrigger = true; break;
            case "off": floor.SetActive(false); break;
            default: floor.Position = new(0, -5, 0); break;
        }
        stage.Run(0.5);
        Assert.That(crate.Object.Position.Y, Is.LessThan(-0.5f));
    }

    [Test]
    public void ContactsAreReportedOldestFirst()
    {
        List<string> events = [];
        var floor = AddFloor();
        floor.Add(new ContactRecorder(events));
        foreach (float x in new[] { 0f, 3f })
        {
            var crate = AddCrate(y: 1, x);
            crate.Object.Name = $"crate {x}";
            crate.Object.Add(new ContactRecorder(events));
        }
        stage.Run(2);
        Assert.That(events, Is.EqualTo(new[] { "floor hit crate 0", "crate 0 hit floor", "floor hit crate 3", "crate 3 hit floor" }));
    }

    [Test]
    public void ATriggerDetectsKinematicBodies()
    {
        List<string> events = [];
        var water = new SceneObject("water");
        water.Add(new BoxCollider { IsTrigger = true });
        water.Add(new ContactRecorder(events));
        // Neither the rock nor the water has a body, so their overlap isn't reported.
        new SceneObject("rock").Add<CircleCollider>();
        var bird = new SceneObject("bird") { Position = new(5, 0, 0) };
        bird.Add(new Body { IsKinematic = true });
        bird.Add(new ContactRecorder(events));
        var beak = new SceneObject("beak", bird.Transform).Add(new CircleCollider { Radius = 0.2f });
        beak.Object.Add(new ContactRecorder(events));

        stage.Run(0.1);
        bird.Position = default;
        stage.Run(0.1);
        Assert.That(events, Is.EqualTo(new[] { "water met beak", "beak met water", "bird met water" }));

        events.Clear();
        bird.Position = new(5, 0, 0);
        stage.Run(0.1);
        Assert.That(events, Is.EqualTo(new[] { "water left beak", "beak left water", "bird left water" }));

        bird.Position = default;
        stage.Run(0.1);
        events.Clear();
        beak.Object.DestroyNow();
        stage.Run(0.1);
        Assert.That(events, Is.EqualTo(new[] { "water left beak" }));
    }

    [Test]
    public void ABodyWithAnInvalidPositionContinuesFromItsPreviousOne()
    {
        stage.AllowsErrors = true;
        AddFloor();
        var crate = AddCrate(y: 1);
        stage.Run(0.1);
        Assert.That(() => crate.AddImpulse(new(float.NaN, 0)), Throws.ArgumentException);
        crate.Object.Position = new(float.NaN, 0, 0);
        stage.Run(1);
        Assert.That(stage.Errors, Has.Some.Contains("crate has an invalid position"));
        Assert.That(crate.Object.Position.Y, Is.EqualTo(0.25f).Within(0.02f));
    }

    [Test]
    public void ABodyWithSeveralCollidersRotatesAroundTheirCentre()
    {
        Physics.Gravity = default;
        var hammer = new SceneObject("hammer");
        hammer.Add(new BoxCollider { Size = new(2, 0.1f) });
        var head = new SceneObject("head", hammer.Transform) { Position = new(1, 0, 0) };
        head.Add(new BoxCollider { Size = new(0.4f, 0.5f) });
        var body = hammer.Add(new Body { Spin = MathF.PI, SpinDrag = 0, Drag = 0 });

        stage.Run(1);
        stage.Frame(Time.FixedDelta);
        Assert.That(MathF.Abs(hammer.Transform.Angle), Is.GreaterThan(170));
        Assert.That(new[] { hammer.Position.X, head.Position.X }, Is.EqualTo(new[] { 1, 0 }).Within(0.05), "half a turn around the centre of two equal areas");
        Assert.That(Physics.OverlapCircle(new(0, 0.2f), 0.01f, -1), Is.EqualTo(new[] { head.Get<Collider>() }));
        Assert.That(body.Velocity.Length(), Is.LessThan(1e-3f));
    }
}
