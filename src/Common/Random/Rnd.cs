using System.Diagnostics.CodeAnalysis;

namespace Morvek.Common;

/// <summary>
/// Draws from the one generator that the whole game shares, except within a battle round, which owns one of its own. Start-up seeds it; a test that needs
/// certain draws seeds it too. Main thread only.
/// </summary>
public static class Rnd
{
    private const int Steps = 1 << 24;

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Start-up seeds it")]
    private static Random generator = new();

    /// <summary>From 0 to 1, both ends possible.</summary>
    public static float Value => generator.Next(Steps + 1) / (float)Steps;

    public static void Seed(int seed) => generator = new Random(seed);

    /// <summary>True with this chance; always for 1 and more, never for 0 and less.</summary>
    public static bool Chance(float chance) => Value * 0.9999999f < chance;

    /// <summary>From <paramref name="min"/> to one below <paramref name="max"/>.</summary>
    public static int Random(int min, int max) => min < max ? generator.Next(min, max) : min;

    /// <summary>Both ends possible.</summary>
    public static float Random(float min, float max) => float.Lerp(min, max, Value);

    /// <summary>From minus to plus <paramref name="range"/>.</summary>
    public static float Random(float range) => Random(-range, range);

    /// <param name="min">The lowest number possible.</param>
    /// <param name="max">One above the highest number possible.</param>
    /// <param name="except">Never drawn; the range has to hold another number.</param>
    public static int Random(int min, int max, int except)
    {
        int number;
        do number = Random(min, max);
        while (number == except);
        return number;
    }

    /// <summary>Both ends possible.</summary>
    public static int Random(Pair<int, int> minMax) => Random(minMax.First, minMax.Second + 1);

    /// <summary>Both ends possible.</summary>
    public static float Random(Pair<float, float> minMax) => Random(minMax.First, minMax.Second);

    /// <summary>Not all numbers are equally likely: with <see cref="Dependence.Square"/> low ones come more often, with <see cref="Dependence.Circle"/> too.</summary>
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

    /// <summary>An even number below <paramref name="max"/>.</summary>
    public static int RandomEven(int min, int max)
    {
        int number = Random(min, max - 1);
        return number.IsEven() ? number : number + 1;
    }

    /// <summary>An odd number below <paramref name="max"/>.</summary>
    public static int RandomOdd(int min, int max)
    {
        int number = Random(min, max - 1);
        return number.IsEven() ? number + 1 : number;
    }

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
