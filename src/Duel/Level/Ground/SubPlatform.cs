using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A place for one archer on a <see cref="Platform"/>. Its object is at the foot of what one sees of the platform.</summary>
public sealed class SubPlatform : Script
{
    /// <summary>Where he stands.</summary>
    public required Transform StandPoint { get; init; }

    /// <summary>Where his flag stands.</summary>
    public required Transform FlagPoint { get; init; }

    public Vector2 Point => StandPoint.Position.XY();

    public Vector3 FlagPosition => FlagPoint.Position;

    public Quaternion FlagRotation => FlagPoint.Rotation;
}
