using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Arrows;

/// <summary>How much ground there is round a place on it, so that nothing spreads over an edge.</summary>
internal static class GroundExtent
{
    private const float Step = 0.1f;

    /// <param name="at">On the ground.</param>
    /// <param name="most">No further.</param>
    public static (float Left, float Right) Find(Vector2 at, float most)
    {
        return (Reach(-1), Reach(1));

        float Reach(int side)
        {
            float far = 0;
            while (far < most && Stage.Current.Physics.TouchesCircle(at + new Vector2((far + Step) * side, 0), Step / 2, 1 << GameLayers.Geometry)) far += Step;
            return far;
        }
    }
}
