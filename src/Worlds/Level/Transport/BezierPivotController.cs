using System.Numerics;
using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The way from here to the next stop is bent.</summary>
public sealed class BezierPivotController : PivotController
{
    private const float Ahead = 0.01f;

    /// <summary>What the way bends toward, seen from here.</summary>
    public required Vector2 ControlPoint { get; init; }

    /// <summary>What is carried looks where it flies.</summary>
    public bool FollowAngle { get; init; }

    public override Vector2 GetPoint(float t)
    {
        var start = Transform.Position.XY();
        return MathUtils.GetBezierPoint2D(start, start + ControlPoint, Transition!.NextPivot.Transform.Position.XY(), Transition.Eased(t));
    }

    public override float? GetAngle(float t)
    {
        if (!FollowAngle) return null;
        float from = Math.Min(t, 1 - Ahead);
        var way = GetPoint(from + Ahead) - GetPoint(from);
        return float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
    }
}
