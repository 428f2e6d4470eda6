using System.Numerics;

namespace Morvek.Common;

/// <summary>Serialisable 2D vector, used in network messages and settings.</summary>
public record struct Pos2D(float X, float Y)
{
    public static implicit operator Vector2(Pos2D pos) => new(pos.X, pos.Y);

    public static implicit operator Vector3(Pos2D pos) => new(pos.X, pos.Y, 0);

    public static implicit operator Pos2D(Vector2 v) => new(v.X, v.Y);

    public static implicit operator Pos2D(Vector3 v) => new(v.X, v.Y);
}
