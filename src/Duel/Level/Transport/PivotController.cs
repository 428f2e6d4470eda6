using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A stop on the route of a <see cref="LineTransporter"/>: the way onward, a turn, a rest. What is null doesn't take place.</summary>
public class PivotController : Script, INetworkIdentified
{
    /// <summary>Its number on the route, from 1.</summary>
    public uint Id { get; set; }

    public PivotTransition? Transition { get; set; }

    public PivotRotation? Rotation { get; init; }

    public PivotDelay? Delay { get; init; }

    /// <summary>Of the obstacle on its carrier, from here on.</summary>
    public Quaternion TransportedObjectRotation { get; init; } = Quaternion.Identity;

    /// <summary>Degrees that the carrier takes at once when it leaves.</summary>
    public float? NewTransporterRotation { get; init; }

    /// <summary>What stands here stands in the straight way of an arrow.</summary>
    public bool DirectShotBlocker { get; init; }

    /// <summary>Where the way to the next stop is at this part of its time.</summary>
    public virtual Vector2 GetPoint(float t) =>
        Vector2.Lerp(Transform.Position.XY(), Transition!.NextPivot.Transform.Position.XY(), Transition.Eased(t).Saturate());

    /// <summary>The heading there, in degrees; nothing if the carrier keeps its own.</summary>
    public virtual float? GetAngle(float t) => null;
}
