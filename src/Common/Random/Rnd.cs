using System.Diagnostics.CodeAnalysis;

namespace Morvek.Common;

/// <summary>
/// Shared random number generator for everything except battle rounds, which have their own. Tests can seed it to get reproducible numbers.
/// Use it only on the main thread.
/// </summary>
public static class Rnd
{
    /// <summary>
    /// Resolution of <see cref="Value"/>: the number of equal steps from 0 to 1. A float can represent each of them exactly.
    /// </summary>
    private const int Steps = 1 << 24;

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Start-up seeds it")]
    private static Random generator = new();

    /// <summary>Random number from 0 to 1, both inclusive.</summary>
    public static float Value => generator.Next(Steps + 1) / (float)Steps;

    public static void Seed(int seed) => generator = new Random(seed);

    /// <summary>Returns true with the given probability: never at 0 or below, always at 1 or above.</summary>
    public static bool Chance(float chance) => Value * 0.9999999f < chance;

    /// <summary>Returns a random integer from <paramref name="min"/> (inclusive) to <paramref name="max"/> (exclusive).</summary>
    public static int Random(int min, int max) => min < max ? generator.Next(min, max) : min;

    /// <summary>Returns a random number from <paramref name="min"/> to <paramref name="max"/>, both inclusive.</summary>
    public static float Random(float min, float max) => float.Lerp(min, max, Value);

    /// <summary>Returns a random number between -<paramref name="range"/> and <paramref name="range"/>.</summary>
    public static float Random(float range) => Random(-range, range);

    /// <summary>Returns a random integer other than <paramref name="except"/>.</summary>
    /// <param name="min">Lower limit, inclusive.</param>
    /// <param name="max">Upper limit, exclusive.</param>
    /// <param name="except">Number that is never returned. The range must contain at least one other number.</param>
    public static int Random(int min, int max, int except)
    {
        int number;
        do number = Random(min, max);
        while (number == except);
        return number;
    }

    /// <summary>Returns a random integer from a range, including both limits.</summary>
    public static int Random(Pair<int, int> minMax) => Random(minMax.First, minMax.Second + 1);

    /// <summary>Returns a random number from a range, including both limits.</summary>
    public static float Random(Pair<float, float> minMax) => Random(minMax.First, minMax.Second);

    /// <summary>
    /// Returns a random number between two limits. Low numbers are more likely, especially with <see cref="Dependence.Circle"/>.
    /// </summary>
    public static float RandomNonLinear(float min, float max, Dependence type)
    {
        float length = max - min;
        switch (type)
        {
            case Dependence.Circle:
                float r = Random(0, length);
                return max - MathF.Sqrt(r * (2 * length - r));
            case Dependence.Square:
                float rest = 1 - Value;
                return length * rest * rest + min;
            default:
                throw new UnsupportedValueException(type);
        }
    }

    /// <summary>Returns a random even number from <paramref name="min"/> (inclusive) to <paramref name="max"/> (exclusive).</summary>
    public static int RandomEven(int min, int max)
    {
        int number = Random(min, max - 1);
        return number.IsEven() ? number : number + 1;
    }

    /// <summary>Returns a random odd number from <paramref name="min"/> (inclusive) to <paramref name="max"/> (exclusive).</summary>
    public static int RandomOdd(int min, int max)
    {
        int number = Random(min, max - 1);
        return number.IsEven() ? number + 1 : number;
    }

    /// <summary>Returns a string of random characters, which may be unprintable.</summary>
    /// <param name="length">Number of characters.</param>
    /// <param name="oneByteValue">Whether to use only the first 256 characters of Unicode.</param>
    public static string RandomString(int length, bool oneByteValue)
    {
        int codes = oneByteValue ? 256 : 65536;
        return string.Create(length, codes, static (text, codes) =>
        {
            for (int i = 0; i < text.Length; i++) text[i] = (char)Random(0, codes);
        });
    }

    public static byte[] RandomByteArray(int length)
    {
        var bytes = new byte[length];
        generator.NextBytes(bytes);
        return bytes;
    }
}
