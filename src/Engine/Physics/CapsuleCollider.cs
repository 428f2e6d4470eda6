using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Kelthorn.Engine;

/// <summary>
/// A capsule-shaped collider for long objects such as limbs and arrows. Covers everything within <see cref="Radius"/> of the line segment
/// from <see cref="Start"/> to <see cref="End"/>.
/// </summary>
public sealed class CapsuleCollider : Collider
{
    private readonly CapsuleShape shape = new(0.25f, 0.5f);
    private Vector2 start = new(0, -0.25f), end = new(0, 0.25f);
    private float radius = 0.25f;

    public Vector2 Start { get => start; set { start = value; OnShapeChanged(); } }

    public Vector2 End { get => end; set { end = value; OnShapeChanged(); } }

    public float Radius { get => radius; set { radius = value; OnShapeChanged(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float SurfaceArea => shape.Radius * (MathF.PI * shape.Radius + 2 * shape.Length);

    internal override PlanePose FitShape(in Matrix4x4 world, out bool resized)
    {
        Vector2 worldStart = world.TransformToPlane(start);
        Vector2 axis = world.TransformToPlane(end) - worldStart;
        float worldRadius = MathF.Max(radius * world.GetMaxScale(), MinSize);
        float length = axis.Length();

        resized = worldRadius != shape.Radius || MathF.Abs(length - shape.Length) > 1e-5f;     // rotation alone changes the last digit of the length
        if (resized)
        {
            shape.Radius = worldRadius;
            shape.Length = length;
        }
        return new(worldStart + axis / 2, MathF.Atan2(-axis.X, axis.Y));
    }
}
