using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A convex polygon around a set of points. Combine several colliders for a concave shape.</summary>
public sealed class PolygonCollider : Collider
{
    private Vector2[] points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];
    private PointCloudShape? shape;

    // These describe the current shape, which is built without the object's rotation.
    private Vector2 across, up;                        // the object's scaled axes
    private Vector2 middle;                            // offset from the object to the centre of the shape

    /// <summary>The points in the object's local space, in any order. At least three are needed.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get => points;
        set
        {
            if (value.Count < 3)
                throw new ArgumentException($"A polygon needs at least three points, not {value.Count}.", nameof(value));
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
        if (MathF.Abs(x.X * y.Y) < Thinnest * Thinnest)     // a shape can't be completely flat
        {
            x = new(Thinnest, 0);
            y = new(0, Thinnest);
        }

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

    /// <summary>Returns the front and back corners of the 3D shape at a point of the polygon.</summary>
    private static JVector[] Ends(Vector2 p) => [new(p.X, p.Y, -Depth / 2), new(p.X, p.Y, Depth / 2)];
}
