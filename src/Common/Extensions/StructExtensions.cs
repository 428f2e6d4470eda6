using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Extension methods for vectors and rectangles.</summary>
public static class StructExtensions
{
    public static Vector2 XY(this Vector3 v) => new(v.X, v.Y);

    public static Vector2 XZ(this Vector3 v) => new(v.X, v.Z);

    /// <summary>Returns (z, y), not (y, z). This is the inverse of <see cref="To_xYZ"/>.</summary>
    public static Vector2 YZ(this Vector3 v) => new(v.Z, v.Y);

    public static Vector3 To_XYz(this Vector2 v, float z) => new(v.X, v.Y, z);

    public static Vector3 To_XyZ(this Vector2 v, float y) => new(v.X, y, v.Y);

    public static Vector3 To_xYZ(this Vector2 v, float x) => new(x, v.Y, v.X);

    /// <summary>Rotates a vector anticlockwise by an angle in degrees.</summary>
    public static Vector2 Rotate(this Vector2 v, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle.ToRadians());
        return new(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);
    }

    /// <summary>Rotates a vector.</summary>
    /// <param name="v">The vector to rotate.</param>
    /// <param name="euler">Angles around the x, y and z axes, in degrees, as for <see cref="Angles.Euler"/>.</param>
    public static Vector3 Rotate(this Vector3 v, Vector3 euler) => Vector3.Transform(v, Angles.Euler(euler));

    public static Vector2 Clamp(this Vector2 value, Area bounds) => new(value.X.Clamp(bounds.Left, bounds.Right), value.Y.Clamp(bounds.Bottom, bounds.Top));

    /// <summary>
    /// Whether a position lies within a rectangle. The left and bottom edges are inside, the right and top edges outside.
    /// </summary>
    public static bool InBounds(this Vector2 pos, Area bounds) => bounds.Left <= pos.X && pos.X < bounds.Right && bounds.Bottom <= pos.Y && pos.Y < bounds.Top;

    /// <summary>Returns the height divided by the width.</summary>
    public static float GetAspectRatio(this Area area) => area.Height / area.Width;

    public static float GetDiagonal(this Area area) => area.Size.Length();

    /// <summary>Enlarges a rectangle around a fixed point.</summary>
    /// <param name="value">The rectangle to enlarge.</param>
    /// <param name="expand">Amounts to add to the width and height, or factors if <paramref name="multiplicative"/> is true.</param>
    /// <param name="pivot">The fixed point, from (0, 0) at the bottom left corner to (1, 1) at the top right corner.</param>
    /// <param name="multiplicative">Whether to multiply the size by <paramref name="expand"/> instead of adding it.</param>
    public static Area Expand(this Area value, Vector2 expand, Vector2 pivot, bool multiplicative)
    {
        var size = multiplicative ? value.Size * expand : value.Size + expand;
        var corner = new Vector2(value.Left, value.Bottom) + pivot * (value.Size - size);
        return new(corner.X, corner.Y, size.X, size.Y);
    }
}
