using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Converts between angles, directions and rotations. The game uses degrees, but System.Numerics expects radians.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    /// <summary>
    /// Returns a rotation's angle about the z axis, in degrees from -180 to 180. Only considers how the x axis is rotated.
    /// </summary>
    public static float AboutZ(Quaternion rotation)
    {
        var x = Vector3.Transform(Vector3.UnitX, rotation);
        return MathF.Atan2(x.Y, x.X) * ToDegrees;
    }

    /// <summary>Returns the angle of a direction, in degrees from -180 to 180, measured anticlockwise from the x axis.</summary>
    public static float Of(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * ToDegrees;

    /// <summary>Returns the unit vector for an angle, measured anticlockwise from the x axis.</summary>
    public static Vector2 Direction(float degrees) => new(MathF.Cos(degrees * ToRadians), MathF.Sin(degrees * ToRadians));

    /// <summary>Creates a rotation from Euler angles, applied in the order z, x, y.</summary>
    public static Quaternion Euler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Converts a rotation to Euler angles, in degrees. The inverse of <see cref="Euler"/>.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var x = Vector3.Transform(Vector3.UnitX, rotation);
        var y = Vector3.Transform(Vector3.UnitY, rotation);
        var z = Vector3.Transform(Vector3.UnitZ, rotation);
        return new Vector3(MathF.Asin(Math.Clamp(-z.Y, -1, 1)), MathF.Atan2(z.X, z.Z), MathF.Atan2(x.Y, y.Y)) * ToDegrees;
    }
}
