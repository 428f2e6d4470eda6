using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Keeps collisions in the xy plane by removing the z component of their normals. With round shapes, even a tiny z component would
/// eventually turn a body's position into NaN.
/// </summary>
internal sealed class PlaneFilter : INarrowPhaseFilter
{
    public bool Filter(RigidBodyShape a, RigidBodyShape b, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float depth)
    {
        float length = MathF.Sqrt(normal.X * normal.X + normal.Y * normal.Y);

        // For some overlapping shapes, there is no valid direction to push them apart.
        bool isValid = length >= 1e-3f && float.IsFinite(length + depth + pointA.X + pointA.Y + pointB.X + pointB.Y);
        if (!isValid) return false;
        normal = new JVector(normal.X / length, normal.Y / length, 0);
        return true;
    }
}
