using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A collider shaped like the convex hull of a set of points. Combine several for a concave shape.</summary>
public sealed class PolygonCollider : Collider
{
    private Vector2[] points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];
    private PointCloudShape? shape;

    // The scale and centre of the current shape, without the object's rotation.
    private Vector2 shapeXAxis, shapeYAxis;                 // the object's scaled axes
    private Vector2 shapeCentre;                            // offset from the object to the centre of the shape

    /// <summary>The polygon's points in the object's local space, in any order. At least three are required.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get => points;
        set
        {
            if (value.Count < 3)
                throw new ArgumentException($"A polygon needs at least three points, not {value.Count}.", nameof(value));
            points = [.. value];
            shape = null;
            OnShapeChanged();
        }
    }

    internal override RigidBodyShape Shape => shape!;

    internal override float SurfaceArea
    {
        get
        {
            Shape.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
            return (box.Max.X - box.Min.X) * (box.Max.Y - box.Min.Y);
        }
    }

    internal override PlanePose FitShape(in Matrix4x4 world, out bool resized)
    {
        var (x, angle) = world.GetXAxis();
        x = PlanePose.Rotate(x, -angle);
        var y = PlanePose.Rotate(new(world.M21, world.M22), -angle);
        if (MathF.Abs(x.X * y.Y) < MinSize * MinSize)       // a shape can't be completely flat
        {
            x = new(MinSize, 0);
            y = new(0, MinSize);
        }

        resized = shape is null || Vector2.DistanceSquared(x, shapeXAxis) + Vector2.DistanceSquared(y, shapeYAxis) > 1e-9f;
        if (resized)
        {
            (shapeXAxis, shapeYAxis) = (x, y);
            shape = new PointCloudShape(points.SelectMany(p => Extrude(p.X * x + p.Y * y)));
            shape.CalculateMassInertia(out _, out var centre, out _);
            shape.Shift = -centre;
            shapeCentre = new(centre.X, centre.Y);
        }
        return new(world.TransformToPlane(default) + PlanePose.Rotate(shapeCentre, angle), angle);
    }

    /// <summary>Extrudes a polygon point into the two matching vertices of the 3D shape, one in front and one behind.</summary>
    private static JVector[] Extrude(Vector2 p) => [new(p.X, p.Y, -Depth / 2), new(p.X, p.Y, Depth / 2)];
}
