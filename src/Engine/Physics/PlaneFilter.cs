using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>
/// Keeps pushes in the plane. Bodies can't leave it, and a speck of depth in a push against a round shape would sooner or later make their place NaN.
/// </summary>
internal sealed class PlaneFilter : INarrowPhaseFilter
{
    public bool Filter(RigidBodyShape a, RigidBodyShape b, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float depth)
    {
        float length = MathF.Sqrt(normal.X * normal.X + normal.Y * normal.Y);
        // Two shapes that lie in one another in just the wrong way have no direction to be pushed in.
        if (!(length >= 1e-3f) || !float.IsFinite(length + depth + pointA.X + pointA.Y + pointB.X + pointB.Y)) return false;
        normal = new JVector(normal.X / length, normal.Y / length, 0);
        return true;
    }
}
