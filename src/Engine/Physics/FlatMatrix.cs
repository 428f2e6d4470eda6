using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>What a world matrix does as seen from the front: colliders are as flat as the picture.</summary>
internal static class FlatMatrix
{
    /// <summary>A point of the object's own space on the plane of play.</summary>
    public static Vector2 Flat(this in Matrix4x4 world, Vector2 point) =>
        new(point.X * world.M11 + point.Y * world.M21 + world.M41, point.X * world.M12 + point.Y * world.M22 + world.M42);

    /// <summary>The longer of the object's sides in the world, for what stays round.</summary>
    public static float Scale(this in Matrix4x4 world) => MathF.Sqrt(MathF.Max(
        world.M11 * world.M11 + world.M12 * world.M12 + world.M13 * world.M13, world.M21 * world.M21 + world.M22 * world.M22 + world.M23 * world.M23));

    /// <summary>Where the object's x axis points, and the angle of it. On an object seen from the side the y axis tells the angle.</summary>
    public static (Vector2 Across, float Angle) Axis(this in Matrix4x4 world)
    {
        var across = new Vector2(world.M11, world.M12);
        return (across, across.LengthSquared() > 1e-8f ? MathF.Atan2(across.Y, across.X) : MathF.Atan2(-world.M21, world.M22));
    }

    /// <summary>False where a number was divided by nothing.</summary>
    public static bool IsFinite(this in Matrix4x4 world) => float.IsFinite(world.M11 + world.M12 + world.M21 + world.M22 + world.M41 + world.M42);

    /// <summary>-1 on an object that is seen mirrored, else 1.</summary>
    public static int Handedness(this in Matrix4x4 world) => world.M11 * world.M22 - world.M12 * world.M21 < 0 ? -1 : 1;
}
