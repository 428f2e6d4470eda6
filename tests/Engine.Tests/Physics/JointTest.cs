using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class JointTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>Creates a pole whose bottom end is attached to a hand. The pole stands upright at first.</summary>
    private static (Body Hand, Joint Pole) Make(Transform? parent = null)
    {
        var hand = new SceneObject("hand", parent).Add(new Body { IsKinematic = true });
        var pole = new SceneObject("pole", parent);
        pole.Add(new CapsuleCollider { From = default, To = new(0.05f, 1), Radius = 0.05f });
        pole.Add<Body>();
        return (hand, pole.Add(new Joint { Other = hand, OtherAnchor = Vector2.Zero }));
    }

    [TestCase(-180, 180, 1, 180)]
    [TestCase(-50, 170, 1, -50)]
    [TestCase(-50, 170, -1, -50)]
    [TestCase(-170, 20, -1, -170)]
    [TestCase(0, 0, 1, 0)]
    public void APoleFallsAsFarAsItsJointLetsIt(float min, float max, int side, float end)
    {
        var parent = new SceneObject("parent").Transform;
        parent.LocalScale = new(side, 1, 1);
        var (_, pole) = Make(parent);
        (pole.Min, pole.Max, pole.Friction) = (min, max, 0.2f);
        stage.Run(12);

        Assert.That(MathF.Abs(MathF.IEEERemainder(pole.Angle - end, 360)), Is.LessThan(6), $"the pole stopped at {pole.Angle} degrees");
        Assert.That(pole.Object.Position.Length(), Is.LessThan(0.02f));
    }

    [Test]
    public void AJointCanBeLoosedAndTiedAgain()
    {
        var (hand, pole) = Make();
        stage.Run(0.5);
        pole.Other = null;
        stage.Run(0.5);
        Assert.That(pole.Object.Position.Y, Is.LessThan(-0.5f));

        hand.Object.Position = pole.Object.Position;
        pole.Other = hand;
        var goal = hand.Object.Position + new Vector3(2, 0, 0);
        for (int i = 0; i < 60; i++)
        {
            hand.Object.Position = Vector3.Lerp(hand.Object.Position, goal, 0.1f);
            stage.Frame();
        }
        Assert.That(Vector3.Distance(pole.Object.Position, hand.Object.Position), Is.LessThan(0.05f));
    }
}
