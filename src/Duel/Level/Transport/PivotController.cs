using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// A waypoint on the route of a <see cref="LineTransporter"/>. The transporter rotates here, rests and then moves on to the next pivot.
/// Steps that are null are skipped.
/// </summary>
public class PivotController : Script, INetworkIdentified
{
    /// <summary>ID of the pivot on its route, starting at 1.</summary>
    public uint Id { get; set; }

    /// <summary>Movement to the next pivot, or null at the end of an open route.</summary>
    public PivotTransition? Transition { get; set; }

    public PivotRotation? Rotation { get; init; }

    public PivotDelay? Delay { get; init; }

    /// <summary>Rotation that the obstacle is set to when it leaves this pivot, relative to its transporter.</summary>
    public Quaternion TransportedObjectRotation { get; init; } = Quaternion.Identity;

    /// <summary>Angle that the transporter is set to when it leaves this pivot, in degrees. Null leaves the angle unchanged.</summary>
    public float? NewTransporterRotation { get; init; }

    /// <summary>Whether an obstacle at this pivot blocks the direct line between the archers.</summary>
    public bool DirectShotBlocker { get; init; }

    /// <summary>Returns the position between this pivot and the next one after the given fraction (0 to 1) of the travel time.</summary>
    public virtual Vector2 GetPoint(float t) =>
        Vector2.Lerp(Transform.Position.XY(), Transition!.NextPivot.Transform.Position.XY(), Transition.GetProgress(t).Saturate());

    /// <summary>
    /// Returns the transporter's angle after the given fraction (0 to 1) of the travel time, in degrees. Null leaves the angle unchanged.
    /// </summary>
    public virtual float? GetAngle(float t) => null;
}
