using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Standing place for one archer on a <see cref="Platform"/>. Use <see cref="StandPoint"/> for the position of the archer's feet, because
/// this object's own position is lower.
/// </summary>
public sealed class SubPlatform : Script
{
    /// <summary>Position of the archer's feet.</summary>
    public required Transform StandPoint { get; init; }

    /// <summary>Position of the archer's flag.</summary>
    public required Transform FlagPoint { get; init; }

    public Vector2 Point => StandPoint.Position.XY();

    public Vector3 FlagPosition => FlagPoint.Position;

    public Quaternion FlagRotation => FlagPoint.Rotation;
}
