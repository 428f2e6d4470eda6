using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>What cameras cover, curves, shuffles and weighted picks; and the flight of an arrow.</summary>
public static partial class MathUtils
{
    public static float ReduceByFraction(float value, float fraction) => value - value * fraction;

    /// <summary>Degrees from the x axis: above 0 for what points up, -180 to 0 for all else.</summary>
    public static float GetSignedAngle(Vector2 v)
    {
        float length = v.Length();
        float angle = length < 1e-15f ? 0 : MathF.Acos((v.X / length).Clamp(-1, 1)).ToDegrees();
        return v.Y > 0 ? angle : -angle;
    }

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

    /// <summary>An index: the higher its weight, the likelier. With the game's shared draws.</summary>
    public static int GetWeightedIndex(params IReadOnlyList<float> weights) => IndexAt(Rnd.Value * weights.Sum(), weights);

    /// <summary>The index of an element: the higher its weight, the likelier. The game's shared draws are left as they are.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "A seed of the shared draws must not decide it")]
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
