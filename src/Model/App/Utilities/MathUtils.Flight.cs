using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>The flight of an arrow. Angles are in radians, but for the aim's; gravity is above 0 and pulls down, wind above 0 pushes to the right.</summary>
public static partial class MathUtils
{
    private const int StepsOfTrace = 1002;

    /// <summary>Enough for any shot that a bot may try; a shot straight up never gets far enough by itself.</summary>
    private const int MaxSteps = 5000;

    /// <summary>Arrows fly this much faster than the clock runs.</summary>
    public const float TrajectoryTimeScale = 1.15f;

    /// <summary>How far an arrow has come after a time.</summary>
    public static Vector2 GetTrajectoryOffset(float speed, float time, float angle, float gravity, float wind) =>
        GetTrajectoryOffset(speed, time, MathF.Cos(angle), MathF.Sin(angle), gravity, wind);

    public static Vector2 GetTrajectoryOffset(float speed, float time, float cos, float sin, float gravity, float wind)
    {
        time *= TrajectoryTimeScale;
        return new(speed * time * cos + wind * time * time / 2, speed * time * sin - gravity * time * time / 2);
    }

    /// <summary>How high above its start an arrow rises.</summary>
    public static float GetApexHeight(float speed, float angle, float gravity)
    {
        float rise = speed * MathF.Sin(angle);
        return rise * rise / (2 * gravity);
    }

    /// <summary>What is left of the wind for an arrow.</summary>
    /// <param name="wind">Positive: to the right.</param>
    /// <param name="aero">The arrow's.</param>
    /// <param name="towardRight">Where it is shot.</param>
    /// <param name="scale">How much of the wind there is.</param>
    public static float GetEffectiveWind(float wind, in Aero aero, bool towardRight, float scale)
    {
        wind *= scale;
        bool blowsAlong = wind >= 0 == towardRight;
        return ReduceByFraction(wind, blowsAlong ? aero.DirectWindFactor : aero.WindFactor);
    }

    /// <summary>From an aim of 0 (down) to 1 (up) to degrees in the world.</summary>
    public static float AimToAngle(float aim, bool towardRight) => towardRight ? aim * 180 - 90 : 270 - aim * 180;

    public static bool IsAboveMinPower(float pull) => pull > BattleConstants.MinPower;

    /// <summary>What an arrow would hit within a distance to the left or right of its start; nothing gives a hit without a collider.</summary>
    public static Hit TraceTrajectoryWithin(int layerMask, bool draw, Vector2 start, float speed, float angle, float gravity, float wind, float maxDistance, SKColor lineColor)
    {
        var path = new Path(start, speed, angle, gravity, wind, speed * 0.01f);
        var from = start;
        for (int i = 0; i < MaxSteps; i++)
        {
            var to = path.At(i);
            bool isHit = Cast(from, to, layerMask, draw ? lineColor : null, out var hit);
            if (isHit || MathF.Abs(to.X - start.X) >= maxDistance) return hit;
            from = to;
        }
        return default;
    }

    /// <summary>What an arrow would hit; nothing, after a long way, gives a hit without a collider and a warning.</summary>
    public static Hit TraceTrajectory(Vector2 start, float speed, float angle, float gravity, float wind, int layerMask, bool draw)
    {
        var path = new Path(start, speed, angle, gravity, wind, speed * 0.02f);
        var from = start;
        for (int i = 0; i < StepsOfTrace; i++)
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

    /// <summary>The points that an arrow passes, a step of time apart.</summary>
    private readonly struct Path(Vector2 start, float speed, float angle, float gravity, float wind, float timeStep)
    {
        private readonly float cos = MathF.Cos(angle), sin = MathF.Sin(angle);

        public Vector2 At(int step) => start + GetTrajectoryOffset(speed, timeStep * step, cos, sin, gravity, wind);
    }
}
