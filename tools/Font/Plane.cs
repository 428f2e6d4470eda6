using System.Numerics;

namespace Kelthorn.Tools.Font;

internal static class Plane
{
    /// <summary>The direction of length 1 for an angle, anticlockwise from right.</summary>
    public static Vector2 Direction(float angle) => new((float)Math.Cos(angle), (float)Math.Sin(angle));

    public static float Angle(Vector2 direction) => (float)Math.Atan2(direction.Y, direction.X);

    /// <summary>The angle between two directions of length 1.</summary>
    public static float Turn(Vector2 a, Vector2 b) => (float)Math.Acos(Math.Clamp(Vector2.Dot(a, b), -1, 1));

    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
