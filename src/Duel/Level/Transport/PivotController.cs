using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A waypoint on the route of a <see cref="LineTransporter"/>. The carrier rotates, rests and then moves on. A step that is null is
/// skipped.
/// </summary>
public class PivotController : Script, INetworkIdentified
{
    /// <summary>Number of the pivot on its route, starting at 1.</summary>
    public uint Id { get; set; }

    /// <summary>Movement to the next pivot, or null at the end of an open route.</summary>
    public PivotTransition? Transition { get; set; }

    public PivotRotation? Rotation { get; init; }

    public PivotDelay? Delay { get; init; }

    /// <summary>Rotation of the obstacle relative to its carrier, from this pivot on.</summary>
    public Quaternion TransportedObjectRotation { get; init; } = Quaternion.Identity;

    /// <summary>Angle that the carrier is set to when it leaves this pivot, in degrees. Null leaves the angle unchanged.</summary>
    public float? NewTransporterRotation { get; init; }

    /// <summary>Whether an obstacle at this pivot blocks the direct line between the archers.</summary>
    public bool DirectShotBlocker { get; init; }

    /// <summary>Returns the position on the way to the next pivot after a fraction (0 to 1) of the travel time.</summary>
    public virtual Vector2 GetPoint(float t) =>
        Vector2.Lerp(Transform.Position.XY(), Transition!.NextPivot.Transform.Position.XY(), Transition.GetProgress(t).Saturate());

    /// <summary>
    /// Returns the carrier's angle after a fraction (0 to 1) of the travel time, in degrees. Null leaves the angle unchanged.
    /// </summary>
    public virtual float? GetAngle(float t) => null;
}
