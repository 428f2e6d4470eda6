using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>An axis-aligned rectangle. The y axis points up.</summary>
public readonly record struct Area(float Left, float Bottom, float Width, float Height)
{
    public float Right => Left + Width;
    public float Top => Bottom + Height;
    public Vector2 Center => new(Left + Width / 2, Bottom + Height / 2);
    public Vector2 Size => new(Width, Height);

    /// <summary>Creates a rectangle from any two opposite corners.</summary>
    public static Area Between(Vector2 a, Vector2 b) => new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Abs(a.X - b.X), Math.Abs(a.Y - b.Y));

    public static Area Around(Vector2 center, Vector2 size) => new(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);

    public bool Contains(Vector2 point) => point.X >= Left && point.X <= Right && point.Y >= Bottom && point.Y <= Top;

    public bool Overlaps(Area other) => Left < other.Right && other.Left < Right && Bottom < other.Top && other.Bottom < Top;

    public bool Contains(Area other) => other.Left >= Left && other.Right <= Right && other.Bottom >= Bottom && other.Top <= Top;

    /// <summary>Returns this rectangle expanded by a margin on every side.</summary>
    public Area ExpandedBy(float margin) => new(Left - margin, Bottom - margin, Width + 2 * margin, Height + 2 * margin);
}
