using System.Numerics;
using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A waypoint from which an obstacle follows a Bézier curve to the next waypoint.</summary>
public sealed class BezierPivotController : PivotController
{
    /// <summary>Step used to estimate the curve's direction, as a fraction of the travel time.</summary>
    private const float LookAhead = 0.01f;

    /// <summary>Control point of the quadratic Bézier curve, relative to this waypoint. The curve bends towards it.</summary>
    public required Vector2 ControlPoint { get; init; }

    /// <summary>Whether the obstacle turns to face its direction of movement.</summary>
    public bool FollowAngle { get; init; }

    public override Vector2 GetPoint(float t)
    {
        var start = Transform.Position.XY();
        return MathUtils.GetBezierPoint2D(start, start + ControlPoint, Transition!.NextPivot.Transform.Position.XY(), Transition.GetProgress(t));
    }

    public override float? GetAngle(float t)
    {
        if (!FollowAngle) return null;
        float from = Math.Min(t, 1 - LookAhead);
        var direction = GetPoint(from + LookAhead) - GetPoint(from);
        return float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X));
    }
}
