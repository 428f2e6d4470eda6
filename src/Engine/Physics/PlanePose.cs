using System.Numerics;
using Jitter2.LinearMath;

namespace Kelthorn.Engine;

/// <summary>A place and a turn in the plane of play. The turn is in radians, anticlockwise.</summary>
internal readonly record struct PlanePose(Vector2 Position, float Angle)
{
    public static PlanePose Of(in JVector position, in JQuaternion orientation) =>
        new(new(position.X, position.Y), 2 * MathF.Atan2(orientation.Z, orientation.W));

    public JVector Place => new(Position.X, Position.Y, 0);

    public JQuaternion Turn => JQuaternion.CreateRotationZ(Angle);

    public Vector2 ToWorld(Vector2 local) => Position + Rotate(local, Angle);

    public Vector2 ToLocal(Vector2 world) => Rotate(world - Position, -Angle);

    public static float TurnTo(in PlanePose from, in PlanePose to) => MathF.IEEERemainder(to.Angle - from.Angle, MathF.Tau);

    public static Vector2 Rotate(Vector2 v, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);
    }
}
