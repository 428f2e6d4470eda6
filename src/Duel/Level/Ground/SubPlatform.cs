using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Place for one archer on a <see cref="Platform"/>. Its object is at the bottom of the platform's visible part.</summary>
public sealed class SubPlatform : Script
{
    /// <summary>Point on which the archer stands.</summary>
    public required Transform StandPoint { get; init; }

    /// <summary>Point at which the archer's flag stands.</summary>
    public required Transform FlagPoint { get; init; }

    public Vector2 Point => StandPoint.Position.XY();

    public Vector3 FlagPosition => FlagPoint.Position;

    public Quaternion FlagRotation => FlagPoint.Rotation;
}
