using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Keeps collisions in the plane of play by removing the z component of their normals. With round shapes, even a tiny z component would
/// sooner or later turn a body's position into NaN.
/// </summary>
internal sealed class PlaneFilter : INarrowPhaseFilter
{
    public bool Filter(RigidBodyShape a, RigidBodyShape b, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float depth)
    {
        float length = MathF.Sqrt(normal.X * normal.X + normal.Y * normal.Y);

        // Some overlapping shapes have no valid direction in which they could be pushed apart.
        bool isValid = length >= 1e-3f && float.IsFinite(length + depth + pointA.X + pointA.Y + pointB.X + pointB.Y);
        if (!isValid) return false;
        normal = new JVector(normal.X / length, normal.Y / length, 0);
        return true;
    }
}
