using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Vectors and rectangles.</summary>
public static class StructExtensions
{
    public static Vector2 XY(this Vector3 v) => new(v.X, v.Y);

    public static Vector2 XZ(this Vector3 v) => new(v.X, v.Z);

    /// <summary>(z, y): what <see cref="To_xYZ"/> undoes.</summary>
    public static Vector2 YZ(this Vector3 v) => new(v.Z, v.Y);

    public static Vector3 To_XYz(this Vector2 v, float z) => new(v.X, v.Y, z);

    public static Vector3 To_XyZ(this Vector2 v, float y) => new(v.X, y, v.Y);

    public static Vector3 To_xYZ(this Vector2 v, float x) => new(x, v.Y, v.X);

    /// <summary>Turned anticlockwise by so many degrees.</summary>
    public static Vector2 Rotate(this Vector2 v, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle.ToRadians());
        return new(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);
    }

    /// <param name="v">The vector to turn.</param>
    /// <param name="euler">Degrees about x, y and z, as in <see cref="Angles.Euler"/>.</param>
    public static Vector3 Rotate(this Vector3 v, Vector3 euler) => Vector3.Transform(v, Angles.Euler(euler));

    public static Vector2 Clamp(this Vector2 value, Area bounds) => new(value.X.Clamp(bounds.Left, bounds.Right), value.Y.Clamp(bounds.Bottom, bounds.Top));

    /// <summary>The left and lower edge belong to the rectangle, the others don't.</summary>
    public static bool InBounds(this Vector2 pos, Area bounds) => bounds.Left <= pos.X && pos.X < bounds.Right && bounds.Bottom <= pos.Y && pos.Y < bounds.Top;

    /// <summary>Height to width.</summary>
    public static float GetAspectRatio(this Area area) => area.Height / area.Width;

    public static float GetDiagonal(this Area area) => area.Size.Length();

    /// <summary>Makes a rectangle larger round the point at <paramref name="pivot"/> (0 to 1), which stays in place.</summary>
    public static Area Expand(this Area value, Vector2 expand, Vector2 pivot, bool multiplicative)
    {
        var size = multiplicative ? value.Size * expand : value.Size + expand;
        var corner = new Vector2(value.Left, value.Bottom) + pivot * (value.Size - size);
        return new(corner.X, corner.Y, size.X, size.Y);
    }
}
