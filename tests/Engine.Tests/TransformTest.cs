using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class TransformTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    [Test]
    public void ChangingTheParentKeepsPositionAngleAndSize()
    {
        var parent = new SceneObject("parent").Transform;
        (parent.Position, parent.Angle, parent.LocalScale) = (new(3, 4, 0), 90, new(2, 2, 1));
        var child = new SceneObject("child").Transform;
        (child.Position, child.Angle) = (new(1, 1, 0), 30);

        child.SetParent(parent);
        Assert.That(Vector3.Distance(child.Position, new(1, 1, 0)), Is.LessThan(1e-5f));
        Assert.That(child.Angle, Is.EqualTo(30).Within(1e-3));
        Assert.That(child.WorldScale.X, Is.EqualTo(1).Within(1e-5));
        parent.Position = new(4, 4, 0);
        Assert.That(Vector3.Distance(child.Position, new(2, 1, 0)), Is.LessThan(1e-5f));
    }

    /// <summary>Compares world matrices rather than just positions, because a new parent must not change how the object looks.</summary>
    [Test]
    public void AnObjectLooksTheSameInsideAndOutsideAMirroredParent([Values(1, -1)] int innerScaleX, [Values(0, 180)] float angleAboutY)
    {
        var mirror = new SceneObject("mirror").Transform;
        (mirror.Position, mirror.Angle, mirror.LocalScale) = (new(3, 4, 0), 20, new(-2, 2, 1));
        var inner = new SceneObject("inner", mirror).Transform;
        (inner.LocalPosition, inner.LocalAngle, inner.LocalScale) = (new(1, 0, 0), 50, new(1, innerScaleX, 1));
        var arrow = new SceneObject("arrow").Transform;
        (arrow.Position, arrow.Rotation) = (new(1, 1, 0), Angles.Euler(new(0, angleAboutY, -35)));
        var (world, rotation) = (arrow.WorldMatrix, arrow.Rotation);

        foreach (var parent in new[] { inner, mirror, null })
        {
            arrow.SetParent(parent);
            Assert.That(MaxDifference(arrow.WorldMatrix, world), Is.LessThan(1e-5f), $"parent: {parent?.Object.Name}");
            Assert.That(MathF.Abs(Quaternion.Dot(arrow.Rotation, rotation)), Is.EqualTo(1).Within(1e-5));
        }
        Assert.That(arrow.LocalScale.X, Is.EqualTo(1).Within(1e-5));
    }

    private static float MaxDifference(Matrix4x4 a, Matrix4x4 b) =>
        Enumerable.Range(0, 16).Max(i => MathF.Abs((a - b)[i / 4, i % 4]));

    [Test]
    public void RectanglesFollowTheirAnchors()
    {
        var page = new SceneObject("page", rect: true).Rect;
        page.SizeDelta = new(1920, 1080);
        var corner = new SceneObject("corner", page).Rect.Anchor(1, 1);
        (corner.Pivot, corner.SizeDelta, corner.AnchoredPosition) = (new(1, 1), new(72, 72), new(-36, -30));
        var filling = new SceneObject("filling", page).Rect.Stretch(left: 10, top: 20);

        Assert.That(corner.Position, Is.EqualTo(new Vector3(924, 510, 0)));
        Assert.That(filling.Size, Is.EqualTo(new Vector2(1910, 1060)));
        page.SizeDelta = new(2560, 1080);
        Assert.That(corner.Position, Is.EqualTo(new Vector3(1244, 510, 0)));
        Assert.That(filling.Size, Is.EqualTo(new Vector2(2550, 1060)));
        Assert.That(filling.Position, Is.EqualTo(new Vector3(5, -10, 0)));
    }
}
