using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Kelthorn.Engine;

/// <summary>
/// A collider for long objects such as limbs and arrows. It covers everything within <see cref="Radius"/> of a line segment.
/// </summary>
public sealed class CapsuleCollider : Collider
{
    private readonly CapsuleShape shape = new(0.25f, 0.5f);
    private Vector2 from = new(0, -0.25f), to = new(0, 0.25f);
    private float radius = 0.25f;

    public Vector2 From { get => from; set { from = value; Refit(); } }

    public Vector2 To { get => to; set { to = value; Refit(); } }

    public float Radius { get => radius; set { radius = value; Refit(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float Surface => shape.Radius * (MathF.PI * shape.Radius + 2 * shape.Length);

    internal override PlanePose Fit(in Matrix4x4 world, out bool resized)
    {
        Vector2 a = world.Flat(from);
        Vector2 along = world.Flat(to) - a;
        float size = MathF.Max(radius * world.Scale(), Thinnest);
        float length = along.Length();

        resized = size != shape.Radius || MathF.Abs(length - shape.Length) > 1e-5f;     // rotation alone changes the last digit of the length
        if (resized)
        {
            shape.Radius = size;
            shape.Length = length;
        }
        return new(a + along / 2, MathF.Atan2(-along.X, along.Y));
    }
}
