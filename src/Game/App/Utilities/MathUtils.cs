using System.Numerics;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>The flight of an arrow, what cameras cover, curves, shuffles and weighted picks.</summary>
public static class MathUtils
{
    /// <summary>Arrows fly this much faster than the clock runs.</summary>
    public const float TrajectoryTimeScale = 1.15f;

    /// <summary>How far an arrow has come after a time.</summary>
    /// <param name="speed">At the start.</param>
    /// <param name="time">In seconds.</param>
    /// <param name="angle">Of the shot, in radians.</param>
    /// <param name="gravity">Positive: pulls down.</param>
    /// <param name="wind">Positive: pushes to the right.</param>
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

    public static float ReduceByFraction(float value, float fraction) => value - value * fraction;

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

    /// <summary>Degrees from the x axis: above 0 for what points up, -180 to 0 for all else.</summary>
    public static float GetSignedAngle(Vector2 v)
    {
        float length = v.Length();
        float angle = length < 1e-15f ? 0 : MathF.Acos((v.X / length).Clamp(-1, 1)).ToDegrees();
        return v.Y > 0 ? angle : -angle;
    }

    public static bool IsAboveMinPower(float pull) => pull > BattleConstants.MinPower;

    /// <summary>Half of what a perspective camera shows of a plane at this depth, times the factor.</summary>
    public static float GetViewHalfWidth(float factor, float depth, float cameraDepth, float fov) => (depth - cameraDepth) * factor * MathF.Tan(fov.ToRadians() / 2);

    /// <summary>The z (below 0) from which a perspective camera shows this half height of the plane of play.</summary>
    public static float GetCameraDistance(float halfHeight, float fov) => -halfHeight / MathF.Tan(fov.ToRadians() / 2);

    public static Vector2 GetBezierPoint2D(Vector2 p0, Vector2 p1, Vector2 p2, float t) => Vector2.Lerp(Vector2.Lerp(p0, p1, t), Vector2.Lerp(p1, p2, t), t);

    public static Vector3 GetBezierPoint3D(Vector3 p0, Vector3 p1, Vector3 p2, float t) => Vector3.Lerp(Vector3.Lerp(p0, p1, t), Vector3.Lerp(p1, p2, t), t);

    /// <summary>Counts round and round from <paramref name="min"/> to one below <paramref name="max"/>.</summary>
    public static int WrapIndex(uint value, int min, int max) => min + (int)(value % (uint)(max - min));

    /// <summary>Compared as decimal numbers, so that 0.1, 0.2 and 0.7 make 1.</summary>
    public static bool SumsToOne(IReadOnlyList<float> values) => values.Sum(value => (decimal)value) == 1;

    /// <summary>An index, as likely as its probability says; together they have to make 1.</summary>
    public static int GetRandomIndex(IReadOnlyList<float> probabilities)
    {
        if (!SumsToOne(probabilities)) throw new ArgumentException("Sum of all probabilities must be equal to 1");
        return probabilities.Count == 1 ? 0 : IndexAt(Rnd.Value, probabilities);
    }

    /// <summary>The index of an element: the higher its weight, the likelier. The game's shared draws are left as they are.</summary>
    public static int RandomElementByWeight<T>(this IEnumerable<T> sequence, Func<T, float> weight)
    {
        float[] weights = [.. sequence.Select(weight)];
        return IndexAt(new Random().NextSingle() * weights.Sum(), weights);
    }

    /// <summary>In place, with the game's shared draws.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            int other = Rnd.Random(i, list.Count);
            (list[i], list[other]) = (list[other], list[i]);
        }
    }

    /// <summary>The numbers from <paramref name="start"/> to one below <paramref name="end"/> in any order.</summary>
    public static List<int> GetShuffledRange(int end, int start)
    {
        List<int> numbers = [.. Enumerable.Range(start, end - start)];
        numbers.Shuffle();
        return numbers;
    }

    /// <summary>The first index at which the sum of the weights reaches the draw. The sum may end just below it: then the last.</summary>
    private static int IndexAt(float draw, IReadOnlyList<float> weights)
    {
        float sum = 0;
        for (int i = 0; i < weights.Count - 1; i++)
        {
            sum += weights[i];
            if (sum >= draw) return i;
        }
        return Math.Max(0, weights.Count - 1);
    }
}
