using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Builds the stops of a route, for the layouts.</summary>
public static class Route
{
    /// <summary>The last stop leads back to the first one.</summary>
    /// <returns>The first stop.</returns>
    public static PivotController Closed(Transform layout, params ReadOnlySpan<Stop> stops)
    {
        var pivots = Join(layout, stops);
        pivots[^1].Transition = new(pivots[0], stops[^1].Time, stops[^1].Ease);
        return pivots[0];
    }

    /// <summary>It ends at the last stop.</summary>
    /// <returns>The first stop.</returns>
    public static PivotController Open(Transform layout, params ReadOnlySpan<Stop> stops) => Join(layout, stops)[0];

    private static PivotController[] Join(Transform layout, ReadOnlySpan<Stop> stops)
    {
        var pivots = new PivotController[stops.Length];
        for (int i = 0; i < stops.Length; i++) pivots[i] = Add(layout, stops[i]);
        for (int i = 0; i < stops.Length - 1; i++) pivots[i].Transition = new(pivots[i + 1], stops[i].Time, stops[i].Ease);
        return pivots;
    }

    private static PivotController Add(Transform layout, Stop stop)
    {
        var place = new SceneObject("Pivot", layout);
        place.Transform.LocalPosition = new(stop.X, stop.Y, 0);
        PivotDelay? rest = stop.Rest is { } time ? new(time) : null;
        var facing = stop.FacesLeft ? Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI) : Quaternion.Identity;
        return place.Add(stop.Bend is { } bend
            ? new BezierPivotController { ControlPoint = bend, FollowAngle = stop.Turns, Delay = rest, DirectShotBlocker = stop.Blocks, TransportedObjectRotation = facing }
            : new PivotController { Delay = rest, DirectShotBlocker = stop.Blocks, TransportedObjectRotation = facing });
    }

    /// <param name="X">In the layout.</param>
    /// <param name="Y">In the layout.</param>
    /// <param name="Time">Seconds to the next stop.</param>
    public readonly record struct Stop(float X, float Y, float Time)
    {
        /// <summary>Seconds here, or turns where it moves between turns; nothing if it doesn't stop.</summary>
        public float? Rest { get; init; }

        /// <summary>What the way to the next stop bends toward, seen from here.</summary>
        public Vector2? Bend { get; init; }

        /// <summary>On a bent way, what is carried turns with it.</summary>
        public bool Turns { get; init; }

        /// <summary>What is carried looks to the left on the way to the next stop.</summary>
        public bool FacesLeft { get; init; }

        /// <summary>It stands in the straight way of an arrow here.</summary>
        public bool Blocks { get; init; }

        public Func<float, float>? Ease { get; init; }
    }
}
