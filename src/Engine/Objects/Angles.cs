using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Converts between angles, directions and rotations. The game uses degrees, but System.Numerics expects radians.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    /// <summary>Returns how far a rotation turns the x axis about the z axis, in degrees from -180 to 180.</summary>
    public static float AboutZ(Quaternion rotation)
    {
        var x = Vector3.Transform(Vector3.UnitX, rotation);
        return MathF.Atan2(x.Y, x.X) * ToDegrees;
    }

    /// <summary>Returns the angle of a direction, anticlockwise from the x axis, in degrees from -180 to 180.</summary>
    public static float Of(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * ToDegrees;

    /// <summary>Returns the unit vector at an angle, measured anticlockwise from the x axis.</summary>
    public static Vector2 Direction(float degrees) => new(MathF.Cos(degrees * ToRadians), MathF.Sin(degrees * ToRadians));

    /// <summary>
    /// Returns a rotation by the given angles about the x, y and z axes. The rotation about z is applied first, then x, then y.
    /// </summary>
    public static Quaternion Euler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Splits a rotation into angles about the x, y and z axes, in degrees. The inverse of <see cref="Euler"/>.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var x = Vector3.Transform(Vector3.UnitX, rotation);
        var y = Vector3.Transform(Vector3.UnitY, rotation);
        var z = Vector3.Transform(Vector3.UnitZ, rotation);
        return new Vector3(MathF.Asin(Math.Clamp(-z.Y, -1, 1)), MathF.Atan2(z.X, z.Z), MathF.Atan2(x.Y, y.Y)) * ToDegrees;
    }
}
