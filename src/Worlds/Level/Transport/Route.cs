using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Creates the routes along which obstacles move.</summary>
public static class Route
{
    /// <summary>Creates a route whose last stop leads back to the first one.</summary>
    /// <returns>The waypoint at the first stop.</returns>
    public static PivotController CreateClosed(Transform layout, params ReadOnlySpan<Stop> stops)
    {
        var pivots = CreatePivots(layout, stops);
        pivots[^1].Transition = new(pivots[0], stops[^1].TravelTime, stops[^1].Ease);
        return pivots[0];
    }

    /// <summary>Creates a route that ends at the last stop.</summary>
    /// <returns>The waypoint at the first stop.</returns>
    public static PivotController CreateOpen(Transform layout, params ReadOnlySpan<Stop> stops) => CreatePivots(layout, stops)[0];

    private static PivotController[] CreatePivots(Transform layout, ReadOnlySpan<Stop> stops)
    {
        var pivots = new PivotController[stops.Length];
        for (int i = 0; i < stops.Length; i++) pivots[i] = CreatePivot(layout, stops[i]);
        for (int i = 0; i < stops.Length - 1; i++) pivots[i].Transition = new(pivots[i + 1], stops[i].TravelTime, stops[i].Ease);
        return pivots;
    }

    private static PivotController CreatePivot(Transform layout, Stop stop)
    {
        var pivotObject = new SceneObject("Pivot", layout);
        pivotObject.Transform.LocalPosition = new(stop.X, stop.Y, 0);

        PivotDelay? delay = stop.RestTime is { } time ? new(time) : null;
        var rotation = stop.FacesLeft ? Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) : Quaternion.Identity;

        var pivot = stop.ControlPoint is { } controlPoint
            ? new BezierPivotController
            {
                ControlPoint = controlPoint,
                FollowAngle = stop.FollowAngle,
                Delay = delay,
                DirectShotBlocker = stop.BlocksDirectShot,
                TransportedObjectRotation = rotation,
            }
            : new PivotController { Delay = delay, DirectShotBlocker = stop.BlocksDirectShot, TransportedObjectRotation = rotation };

        return pivotObject.Add(pivot);
    }

    /// <summary>A stop on a route, and how an obstacle moves from there to the next stop.</summary>
    /// <param name="X">x coordinate relative to the route's parent, in world units.</param>
    /// <param name="Y">y coordinate relative to the route's parent, in world units.</param>
    /// <param name="TravelTime">Travel time to the next stop, in seconds.</param>
    public readonly record struct Stop(float X, float Y, float TravelTime)
    {
        /// <summary>
        /// How long the obstacle rests at this stop. In seconds, or in turns for obstacles that only move between turns. Null means no
        /// rest.
        /// </summary>
        public float? RestTime { get; init; }

        /// <summary>Control point of the curve to the next stop, relative to this stop. Null means a straight line.</summary>
        public Vector2? ControlPoint { get; init; }

        /// <summary>
        /// Whether the obstacle turns to face its direction of movement on the way to the next stop. Requires a <see cref="ControlPoint"/>.
        /// </summary>
        public bool FollowAngle { get; init; }

        /// <summary>Whether the obstacle faces left on the way to the next stop.</summary>
        public bool FacesLeft { get; init; }

        /// <summary>Whether an obstacle at this stop blocks the direct line between the archers.</summary>
        public bool BlocksDirectShot { get; init; }

        /// <summary>Easing function for the movement to the next stop. Null means a constant speed.</summary>
        public Func<float, float>? Ease { get; init; }
    }
}
