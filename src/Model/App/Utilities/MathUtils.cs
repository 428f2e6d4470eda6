using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Calculations for cameras, curves, random selection and arrow flight.</summary>
public static partial class MathUtils
{
    public static float ReduceByFraction(float value, float fraction) => value - value * fraction;

    /// <summary>
    /// Returns the angle between a vector and the x axis, in degrees from -180 up to, but not including, 180. Vectors that point up have
    /// positive angles.
    /// </summary>
    public static float GetSignedAngle(Vector2 v)
    {
        float length = v.Length();
        float angle = length < 1e-15f ? 0 : MathF.Acos((v.X / length).Clamp(-1, 1)).ToDegrees();
        return v.Y > 0 ? angle : -angle;
    }

    /// <summary>Returns half the width or height that a perspective camera sees at a given depth, multiplied by a factor.</summary>
    /// <param name="factor">Multiplier for the result.</param>
    /// <param name="depth">Z coordinate at which to measure the view.</param>
    /// <param name="cameraDepth">Z coordinate of the camera.</param>
    /// <param name="fov">
    /// Field of view of the camera, in degrees. Pass the horizontal one to get the width, or the vertical one to get the height.
    /// </param>
    public static float GetViewHalfWidth(float factor, float depth, float cameraDepth, float fov) =>
        (depth - cameraDepth) * factor * MathF.Tan(fov.ToRadians() / 2);

    /// <summary>
    /// Returns the z coordinate at which a perspective camera sees the given height of the gameplay plane. Negative, because the camera is
    /// in front of the plane.
    /// </summary>
    /// <param name="halfHeight">Half the visible height, in world units.</param>
    /// <param name="fov">Vertical field of view of the camera, in degrees.</param>
    public static float GetCameraDistance(float halfHeight, float fov) => -halfHeight / MathF.Tan(fov.ToRadians() / 2);

    public static Vector2 GetBezierPoint2D(Vector2 p0, Vector2 p1, Vector2 p2, float t) => Vector2.Lerp(Vector2.Lerp(p0, p1, t), Vector2.Lerp(p1, p2, t), t);

    public static Vector3 GetBezierPoint3D(Vector3 p0, Vector3 p1, Vector3 p2, float t) => Vector3.Lerp(Vector3.Lerp(p0, p1, t), Vector3.Lerp(p1, p2, t), t);

    /// <summary>
    /// Maps a counter that starts at 0 to an index from <paramref name="min"/> up to, but not including, <paramref name="max"/>. Starts
    /// again at <paramref name="min"/> after the last index.
    /// </summary>
    public static int WrapIndex(uint value, int min, int max) => min + (int)(value % (uint)(max - min));

    /// <summary>
    /// Whether the values add up to exactly 1. They are added as decimal numbers, because the sum of floats such as 0.1, 0.2 and 0.7 may be
    /// slightly off.
    /// </summary>
    public static bool SumsToOne(IReadOnlyList<float> values) => values.Sum(value => (decimal)value) == 1;

    /// <summary>Returns a random index, chosen with the given probabilities. They must add up to 1.</summary>
    public static int GetRandomIndex(IReadOnlyList<float> probabilities)
    {
        if (!SumsToOne(probabilities)) throw new ArgumentException("Sum of all probabilities must be equal to 1");
        return probabilities.Count == 1 ? 0 : IndexAt(Rnd.Value, probabilities);
    }

    /// <summary>
    /// Returns a random index, with a probability proportional to its weight. Uses the game's shared random number generator.
    /// </summary>
    public static int GetWeightedIndex(params IReadOnlyList<float> weights) => IndexAt(Rnd.Value * weights.Sum(), weights);

    /// <summary>
    /// Returns the index of a random element, with a probability proportional to its weight. Doesn't use the game's shared random number
    /// generator, so the seed has no effect on the result.
    /// </summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "The game's seed must not affect the result")]
    public static int RandomElementByWeight<T>(this IEnumerable<T> sequence, Func<T, float> weight)
    {
        float[] weights = [.. sequence.Select(weight)];
        return IndexAt(new Random().NextSingle() * weights.Sum(), weights);
    }

    /// <summary>Shuffles a list in place, using the game's shared random number generator.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (int i = 0; i < list.Count; i++)
        {
            int other = Rnd.Random(i, list.Count);
            (list[i], list[other]) = (list[other], list[i]);
        }
    }

    /// <summary>
    /// Returns the numbers from <paramref name="start"/> up to, but not including, <paramref name="end"/>, in random order.
    /// </summary>
    public static List<int> GetShuffledRange(int end, int start)
    {
        List<int> numbers = [.. Enumerable.Range(start, end - start)];
        numbers.Shuffle();
        return numbers;
    }

    /// <summary>
    /// Returns the first index at which the cumulative sum of the weights reaches the given value. If rounding keeps the sum below the
    /// value, returns the last index.
    /// </summary>
    private static int IndexAt(float cumulativeWeight, IReadOnlyList<float> weights)
    {
        float sum = 0;
        for (int i = 0; i < weights.Count - 1; i++)
        {
            sum += weights[i];
            if (sum >= cumulativeWeight) return i;
        }
        return Math.Max(0, weights.Count - 1);
    }
}
