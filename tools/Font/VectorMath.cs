using System.Numerics;

namespace Kelthorn.Tools.Font;

internal static class VectorMath
{
    /// <summary>Returns the unit vector with the given angle, in radians anticlockwise from the x axis.</summary>
    public static Vector2 Direction(float angle) => new((float)Math.Cos(angle), (float)Math.Sin(angle));

    /// <summary>Returns the angle of a vector, in radians anticlockwise from the x axis.</summary>
    public static float Angle(Vector2 direction) => (float)Math.Atan2(direction.Y, direction.X);

    /// <summary>Returns the angle between two unit vectors, in radians.</summary>
    public static float AngleBetween(Vector2 a, Vector2 b) => (float)Math.Acos(Math.Clamp(Vector2.Dot(a, b), -1, 1));

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
