using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A rectangular collider that rotates with its object. It stays rectangular even if the object is skewed.</summary>
public sealed class BoxCollider : Collider
{
    private readonly BoxShape shape = new(1, 1, Depth);
    private Vector2 offset, size = Vector2.One;

    public Vector2 Offset { get => offset; set { offset = value; OnShapeChanged(); } }

    public Vector2 Size { get => size; set { size = value; OnShapeChanged(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float SurfaceArea => shape.Size.X * shape.Size.Y;

    internal override PlanePose FitShape(in Matrix4x4 world, out bool resized)
    {
        var (xAxis, angle) = world.GetXAxis();
        float width = MathF.Max(xAxis.Length() * size.X, MinSize);
        float height = MathF.Max(MathF.Abs(PlanePose.Rotate(new(world.M21, world.M22), -angle).Y) * size.Y, MinSize);
        var currentSize = shape.Size;
        resized = MathF.Abs(width - currentSize.X) > 1e-5f || MathF.Abs(height - currentSize.Y) > 1e-5f;
        if (resized) shape.Size = new JVector(width, height, Depth);
        return new(world.TransformToPlane(offset), angle);
    }
}
