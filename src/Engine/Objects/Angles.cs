using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Degrees are what the game speaks; System.Numerics takes radians.</summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    /// <summary>The turn about z that takes the x axis to where this rotation takes it, in degrees from -180 to 180.</summary>
    public static float OfZ(Quaternion rotation)
    {
        var x = Vector3.Transform(Vector3.UnitX, rotation);
        return MathF.Atan2(x.Y, x.X) * ToDegrees;
    }

    public static float Of(Vector2 direction) => MathF.Atan2(direction.Y, direction.X) * ToDegrees;

    public static Vector2 Direction(float degrees) => new(MathF.Cos(degrees * ToRadians), MathF.Sin(degrees * ToRadians));

    /// <summary>Turns in degrees about x, y and z, carried out in the order z, x, y.</summary>
    public static Quaternion Euler(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    /// <summary>Undoes <see cref="Euler"/>.</summary>
    public static Vector3 ToEuler(Quaternion rotation)
    {
        var (x, y, z) = (Vector3.Transform(Vector3.UnitX, rotation), Vector3.Transform(Vector3.UnitY, rotation), Vector3.Transform(Vector3.UnitZ, rotation));
        return new Vector3(MathF.Asin(Math.Clamp(-z.Y, -1, 1)), MathF.Atan2(z.X, z.Z), MathF.Atan2(x.Y, y.Y)) * ToDegrees;
    }
}
