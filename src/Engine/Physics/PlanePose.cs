using System.Numerics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A 2D position and rotation. The angle is in radians anticlockwise.</summary>
internal readonly record struct PlanePose(Vector2 Position, float Angle)
{
    public static PlanePose Of(in JVector position, in JQuaternion orientation) =>
        new(new(position.X, position.Y), 2 * MathF.Atan2(orientation.Z, orientation.W));

    /// <summary>The position as a 3D vector with z = 0.</summary>
    public JVector Position3D => new(Position.X, Position.Y, 0);

    /// <summary>The angle as a rotation about the z axis.</summary>
    public JQuaternion Orientation => JQuaternion.CreateRotationZ(Angle);

    public Vector2 ToWorld(Vector2 local) => Position + Rotate(local, Angle);

    public Vector2 ToLocal(Vector2 world) => Rotate(world - Position, -Angle);

    /// <summary>Returns the rotation from one pose to another, in radians from -π to π. Positive values are anticlockwise.</summary>
    public static float AngleBetween(in PlanePose from, in PlanePose to) => MathF.IEEERemainder(to.Angle - from.Angle, MathF.Tau);

    public static Vector2 Rotate(Vector2 vector, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(vector.X * cos - vector.Y * sin, vector.X * sin + vector.Y * cos);
    }
}
