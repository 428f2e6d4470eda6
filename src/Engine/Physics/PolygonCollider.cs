using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>The convex outline round some points; dents are filled in. Take several for a hollow form.</summary>
public sealed class PolygonCollider : Collider
{
    private Vector2[] points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];
    private PointCloudShape? shape;
    private Vector2 across, up;                        // the object's axes for which the shape was made, as they are before it is turned
    private Vector2 middle;                            // from the object's place, likewise

    public IReadOnlyList<Vector2> Points
    {
        get => points;
        set
        {
            if (value.Count < 3) throw new ArgumentException($"A polygon needs three points or more, not {value.Count}.", nameof(value));
            points = [.. value];
            shape = null;
            Refit();
        }
    }

    internal override RigidBodyShape Shape => shape!;

    internal override float Surface
    {
        get
        {
            Shape.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
            return (box.Max.X - box.Min.X) * (box.Max.Y - box.Min.Y);
        }
    }

    internal override PlanePose Fit(in Matrix4x4 world, out bool resized)
    {
        var (x, angle) = world.Axis();
        x = PlanePose.Rotate(x, -angle);
        var y = PlanePose.Rotate(new(world.M21, world.M22), -angle);
        if (MathF.Abs(x.X * y.Y) < Thinnest * Thinnest) (x, y) = (new(Thinnest, 0), new(0, Thinnest));         // no shape may be quite flat
        resized = shape is null || Vector2.DistanceSquared(x, across) + Vector2.DistanceSquared(y, up) > 1e-9f;
        if (resized)
        {
            (across, up) = (x, y);
            shape = new PointCloudShape(points.SelectMany(p => Ends(p.X * x + p.Y * y)));
            shape.CalculateMassInertia(out _, out var centre, out _);
            shape.Shift = -centre;
            middle = new(centre.X, centre.Y);
        }
        return new(world.Flat(default) + PlanePose.Rotate(middle, angle), angle);
    }

    private static JVector[] Ends(Vector2 p) => [new(p.X, p.Y, -Depth / 2), new(p.X, p.Y, Depth / 2)];
}
