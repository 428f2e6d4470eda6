using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class JointTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>Creates a kinematic hand and an upright pole. A joint connects the pole's bottom end to the hand.</summary>
    private static (Body Hand, Joint Pole) CreatePole(Transform? parent = null)
    {
        var hand = new SceneObject("hand", parent).Add(new Body { IsKinematic = true });
        var pole = new SceneObject("pole", parent);
        pole.Add(new CapsuleCollider { Start = default, End = new(0.05f, 1), Radius = 0.05f });
        pole.Add<Body>();
        return (hand, pole.Add(new Joint { ConnectedBody = hand, ConnectedAnchor = Vector2.Zero }));
    }

    [TestCase(-180, 180, 1, 180)]
    [TestCase(-50, 170, 1, -50)]
    [TestCase(-50, 170, -1, -50)]
    [TestCase(-170, 20, -1, -170)]
    [TestCase(0, 0, 1, 0)]
    public void APoleFallsUntilItReachesTheLimitOfItsJoint(float min, float max, int scaleX, float expectedAngle)
    {
        var parent = new SceneObject("parent").Transform;
        parent.LocalScale = new(scaleX, 1, 1);
        var (_, pole) = CreatePole(parent);
        (pole.MinAngle, pole.MaxAngle, pole.Friction) = (min, max, 0.2f);
        stage.Run(12);

        Assert.That(MathF.Abs(MathF.IEEERemainder(pole.Angle - expectedAngle, 360)), Is.LessThan(6), $"the pole stopped at {pole.Angle} degrees");
        Assert.That(pole.Object.Position.Length(), Is.LessThan(0.02f));
    }

    [Test]
    public void AJointCanBeDisconnectedAndReconnected()
    {
        var (hand, pole) = CreatePole();
        stage.Run(0.5);
        pole.ConnectedBody = null;
        stage.Run(0.5);
        Assert.That(pole.Object.Position.Y, Is.LessThan(-0.5f));

        hand.Object.Position = pole.Object.Position;
        pole.ConnectedBody = hand;
        var target = hand.Object.Position + new Vector3(2, 0, 0);
        for (int i = 0; i < 60; i++)
        {
            hand.Object.Position = Vector3.Lerp(hand.Object.Position, target, 0.1f);
            stage.Frame();
        }
        Assert.That(Vector3.Distance(pole.Object.Position, hand.Object.Position), Is.LessThan(0.05f));
    }
}
