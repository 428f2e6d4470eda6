using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A rectangular collider that rotates with its object. It keeps its right angles even if the object is skewed.</summary>
public sealed class BoxCollider : Collider
{
    private readonly BoxShape shape = new(1, 1, Depth);
    private Vector2 offset, size = Vector2.One;

    public Vector2 Offset { get => offset; set { offset = value; Refit(); } }

    public Vector2 Size { get => size; set { size = value; Refit(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float Surface => shape.Size.X * shape.Size.Y;

    internal override PlanePose Fit(in Matrix4x4 world, out bool resized)
    {
        var (across, angle) = world.Axis();
        float wide = MathF.Max(across.Length() * size.X, Thinnest);
        float high = MathF.Max(MathF.Abs(PlanePose.Rotate(new(world.M21, world.M22), -angle).Y) * size.Y, Thinnest);
        var now = shape.Size;
        resized = MathF.Abs(wide - now.X) > 1e-5f || MathF.Abs(high - now.Y) > 1e-5f;
        if (resized) shape.Size = new JVector(wide, high, Depth);
        return new(world.Flat(offset), angle);
    }
}
