using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Extension methods that project world matrices onto the xy plane, where all colliders lie.</summary>
internal static class FlatMatrix
{
    /// <summary>Transforms a local point to world space and drops the z coordinate.</summary>
    public static Vector2 TransformToPlane(this in Matrix4x4 world, Vector2 point) =>
        new(point.X * world.M11 + point.Y * world.M21 + world.M41, point.X * world.M12 + point.Y * world.M22 + world.M42);

    /// <summary>Returns the larger of the x and y scales, for shapes that always stay round.</summary>
    public static float GetMaxScale(this in Matrix4x4 world) => MathF.Sqrt(MathF.Max(
        world.M11 * world.M11 + world.M12 * world.M12 + world.M13 * world.M13, world.M21 * world.M21 + world.M22 * world.M22 + world.M23 * world.M23));

    /// <summary>
    /// Returns the projected x axis and its angle in radians. If the object is seen edge-on and its x axis vanishes, the y axis determines
    /// the angle.
    /// </summary>
    public static (Vector2 Across, float Angle) GetXAxis(this in Matrix4x4 world)
    {
        var xAxis = new Vector2(world.M11, world.M12);
        return (xAxis, xAxis.LengthSquared() > 1e-8f ? MathF.Atan2(xAxis.Y, xAxis.X) : MathF.Atan2(-world.M21, world.M22));
    }

    public static bool IsFinite(this in Matrix4x4 world) => float.IsFinite(world.M11 + world.M12 + world.M21 + world.M22 + world.M41 + world.M42);

    /// <summary>Returns -1 if the object appears mirrored, otherwise 1.</summary>
    public static int Handedness(this in Matrix4x4 world) => world.M11 * world.M22 - world.M12 * world.M21 < 0 ? -1 : 1;
}
