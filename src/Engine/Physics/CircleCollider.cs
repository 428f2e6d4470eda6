using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Kelthorn.Engine;

/// <summary>A circular collider. It stays round even if its object is stretched, and then uses the larger scale.</summary>
public sealed class CircleCollider : Collider
{
    private readonly SphereShape shape = new(0.5f);
    private Vector2 offset;
    private float radius = 0.5f;

    public Vector2 Offset { get => offset; set { offset = value; Refit(); } }

    public float Radius { get => radius; set { radius = value; Refit(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float Surface => MathF.PI * shape.Radius * shape.Radius;

    internal override PlanePose Fit(in Matrix4x4 world, out bool resized)
    {
        float size = MathF.Max(radius * world.Scale(), Thinnest);
        resized = size != shape.Radius;
        if (resized) shape.Radius = size;
        return new(world.Flat(offset), 0);
    }
}
