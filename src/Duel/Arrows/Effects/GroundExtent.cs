using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>Measures how far the ground extends around a point. Used to stop effects at ledges.</summary>
internal static class GroundExtent
{
    /// <summary>Sampling interval of the ground checks, in world units.</summary>
    private const float Step = 0.1f;

    /// <summary>Returns how far the ground extends to the left and right of a point, in world units.</summary>
    /// <param name="at">A point on the ground.</param>
    /// <param name="maxDistance">Maximum distance to check on each side, in world units.</param>
    public static (float Left, float Right) Find(Vector2 at, float maxDistance)
    {
        return (Reach(-1), Reach(1));

        float Reach(int side)
        {
            float distance = 0;
            while (distance < maxDistance && IsGround(at + new Vector2((distance + Step) * side, 0))) distance += Step;
            return distance;
        }

        static bool IsGround(Vector2 point) => Stage.Current.Physics.TouchesCircle(point, Step / 2, 1 << GameLayers.Geometry);
    }
}
