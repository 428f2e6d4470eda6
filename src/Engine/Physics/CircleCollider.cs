using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Kelthorn.Engine;

/// <summary>A circular collider. If its object is scaled unevenly, the collider stays round and uses the larger scale.</summary>
public sealed class CircleCollider : Collider
{
    private readonly SphereShape shape = new(0.5f);
    private Vector2 offset;
    private float radius = 0.5f;

    public Vector2 Offset { get => offset; set { offset = value; OnShapeChanged(); } }

    public float Radius { get => radius; set { radius = value; OnShapeChanged(); } }

    internal override RigidBodyShape Shape => shape;

    internal override float SurfaceArea => MathF.PI * shape.Radius * shape.Radius;

    internal override PlanePose FitShape(in Matrix4x4 world, out bool resized)
    {
        float worldRadius = MathF.Max(radius * world.GetMaxScale(), MinSize);
        resized = worldRadius != shape.Radius;
        if (resized) shape.Radius = worldRadius;
        return new(world.TransformToPlane(offset), 0);
    }
}
