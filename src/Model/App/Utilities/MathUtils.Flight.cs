using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.App;

// Arrow flight calculations.
public static partial class MathUtils
{
    /// <summary>Maximum number of time steps that <see cref="TraceTrajectory"/> checks.</summary>
    private const int MaxTraceSteps = 1002;

    /// <summary>
    /// Maximum number of time steps that <see cref="TraceTrajectoryWithin"/> checks. Enough for every shot that bots try. Without this
    /// limit, a vertical shot would go on forever, because it never reaches the maximum distance.
    /// </summary>
    private const int MaxTraceWithinSteps = 5000;

    /// <summary>Seconds of flight per second of game time. Higher values make arrows fly faster.</summary>
    public const float TrajectoryTimeScale = 1.15f;

    /// <summary>Returns an arrow's position relative to its starting point, in world units.</summary>
    /// <param name="speed">Launch speed.</param>
    /// <param name="time">Seconds since the launch.</param>
    /// <param name="angle">Launch angle in radians.</param>
    /// <param name="gravity">Gravity that acts on the arrow. Positive values pull down.</param>
    /// <param name="wind">Wind that acts on the arrow. Positive values push to the right.</param>
    public static Vector2 GetTrajectoryOffset(float speed, float time, float angle, float gravity, float wind) =>
        GetTrajectoryOffset(speed, time, MathF.Cos(angle), MathF.Sin(angle), gravity, wind);

    /// <summary>
    /// Returns an arrow's position relative to its starting point, in world units. Use this overload to reuse the sine and cosine of the
    /// launch angle for several positions.
    /// </summary>
    /// <param name="speed">Launch speed.</param>
    /// <param name="time">Seconds since the launch.</param>
    /// <param name="cos">Cosine of the launch angle.</param>
    /// <param name="sin">Sine of the launch angle.</param>
    /// <param name="gravity">Gravity that acts on the arrow. Positive values pull down.</param>
    /// <param name="wind">Wind that acts on the arrow. Positive values push to the right.</param>
    public static Vector2 GetTrajectoryOffset(float speed, float time, float cos, float sin, float gravity, float wind)
    {
        time *= TrajectoryTimeScale;
        return new(speed * time * cos + wind * time * time / 2, speed * time * sin - gravity * time * time / 2);
    }

    /// <summary>Returns the maximum height that an arrow reaches above its starting point, in world units.</summary>
    /// <param name="speed">Launch speed.</param>
    /// <param name="angle">Launch angle in radians.</param>
    /// <param name="gravity">Gravity that acts on the arrow.</param>
    public static float GetApexHeight(float speed, float angle, float gravity)
    {
        float verticalSpeed = speed * MathF.Sin(angle);
        return verticalSpeed * verticalSpeed / (2 * gravity);
    }

    /// <summary>Returns the wind that acts on an arrow, reduced by the arrow's wind resistance.</summary>
    /// <param name="wind">Wind in the current round. Positive values blow to the right.</param>
    /// <param name="aero">The arrow's aerodynamics.</param>
    /// <param name="towardRight">Whether the arrow is shot to the right.</param>
    /// <param name="scale">Fraction of the wind that acts on an arrow without wind resistance.</param>
    public static float GetEffectiveWind(float wind, in Aero aero, bool towardRight, float scale)
    {
        wind *= scale;
        bool isTailwind = wind >= 0 == towardRight;
        return ReduceByFraction(wind, isTailwind ? aero.DirectWindFactor : aero.WindFactor);
    }

    /// <summary>Converts an aim into an angle in degrees, anticlockwise from the x axis.</summary>
    /// <param name="aim">0 is straight down, 0.5 is straight ahead and 1 is straight up.</param>
    /// <param name="towardRight">Whether the archer shoots to the right.</param>
    public static float AimToAngle(float aim, bool towardRight) => towardRight ? aim * 180 - 90 : 270 - aim * 180;

    /// <summary>Whether the bow is drawn far enough to shoot.</summary>
    public static bool IsAboveMinPower(float pull) => pull > BattleConstants.MinPower;

    /// <summary>
    /// Returns the first hit along an arrow's path. The hit's collider is null if nothing is hit within the maximum distance.
    /// </summary>
    /// <param name="layerMask">Layers that the arrow can hit.</param>
    /// <param name="draw">Whether to draw the path for debugging.</param>
    /// <param name="start">Starting point of the path.</param>
    /// <param name="speed">Launch speed.</param>
    /// <param name="angle">Launch angle in radians.</param>
    /// <param name="gravity">Gravity that acts on the arrow.</param>
    /// <param name="wind">Wind that acts on the arrow. Positive values push to the right.</param>
    /// <param name="maxDistance">Maximum horizontal distance from the start, in world units.</param>
    /// <param name="lineColor">Colour of the path if it is drawn.</param>
    public static Hit TraceTrajectoryWithin(
        int layerMask, bool draw, Vector2 start, float speed, float angle, float gravity, float wind, float maxDistance, SKColor lineColor)
    {
        var path = new Path(start, speed, angle, gravity, wind, speed * 0.01f);
        var from = start;
        for (int i = 0; i < MaxTraceWithinSteps; i++)
        {
            var to = path.At(i);
            bool isHit = Cast(from, to, layerMask, draw ? lineColor : null, out var hit);
            if (isHit || MathF.Abs(to.X - start.X) >= maxDistance) return hit;
            from = to;
        }
        return default;
    }

    /// <summary>Returns the first hit along an arrow's path. The hit's collider is null if nothing is hit.</summary>
    /// <param name="start">Starting point of the path.</param>
    /// <param name="speed">Launch speed.</param>
    /// <param name="angle">Launch angle in radians.</param>
    /// <param name="gravity">Gravity that acts on the arrow.</param>
    /// <param name="wind">Wind that acts on the arrow. Positive values push to the right.</param>
    /// <param name="layerMask">Layers that the arrow can hit.</param>
    /// <param name="draw">Whether to draw the path for debugging.</param>
    public static Hit TraceTrajectory(Vector2 start, float speed, float angle, float gravity, float wind, int layerMask, bool draw)
    {
        var path = new Path(start, speed, angle, gravity, wind, speed * 0.02f);
        var from = start;
        for (int i = 0; i < MaxTraceSteps; i++)
        {
            var to = path.At(i);
            if (Cast(from, to, layerMask, draw ? SKColor.FromHsv(i * 47 % 360, 90, 90) : null, out var hit)) return hit;
            from = to;
        }
        GameLogger.LogWarning("No intersections found", LogChannel.Debug);
        return default;
    }

    private static bool Cast(Vector2 from, Vector2 to, int layerMask, SKColor? line, out Hit hit)
    {
        if (line is { } color) Stage.Current.Renderer.AddDebugLine(from.To_XYz(0), to.To_XYz(0), color, seconds: 5);
        return Stage.Current.Physics.LineCast(from, to, layerMask, out hit);
    }

    /// <summary>An arrow's path, divided into equal time steps.</summary>
    private readonly struct Path(Vector2 start, float speed, float angle, float gravity, float wind, float timeStep)
    {
        private readonly float cos = MathF.Cos(angle), sin = MathF.Sin(angle);

        public Vector2 At(int step) => start + GetTrajectoryOffset(speed, timeStep * step, cos, sin, gravity, wind);
    }
}
