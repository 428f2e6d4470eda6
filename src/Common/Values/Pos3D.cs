using System.Numerics;

namespace Morvek.Common;

/// <summary>Serialisable 3D vector, used in network messages.</summary>
public record struct Pos3D(float X, float Y, float Z)
{
    public static implicit operator Vector3(Pos3D pos) => new(pos.X, pos.Y, pos.Z);

    public static implicit operator Vector2(Pos3D pos) => new(pos.X, pos.Y);

    public static implicit operator Pos3D(Vector3 v) => new(v.X, v.Y, v.Z);

    public static implicit operator Pos3D(Vector2 v) => new(v.X, v.Y, 0);
}
