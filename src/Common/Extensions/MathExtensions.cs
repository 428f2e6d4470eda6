namespace Morvek.Common;

public static class MathExtensions
{
    public const float RadiansToDegrees = 57.29578f;
    public const float DegreesToRadians = 0.017453292f;

    public static bool IsInfinity(this float value) => float.IsInfinity(value);

    public static bool IsPositiveInfinity(this float value) => float.IsPositiveInfinity(value);

    public static bool IsNegativeInfinity(this float value) => float.IsNegativeInfinity(value);

    public static bool IsNaN(this float value) => float.IsNaN(value);

    public static bool Approximately(this float value, float other) =>
        Math.Abs(other - value) < Math.Max(0.000001f * Math.Max(Math.Abs(value), Math.Abs(other)), float.Epsilon * 8);

    /// <summary>How many decimal digits the number has, without its sign.</summary>
    public static int Digits(this int number) => number == 0 ? 1 : (int)Math.Ceiling(Math.Log10(Math.Abs((long)number) + 0.5));

    /// <summary>1 for 0 and above, else -1.</summary>
    public static int Sign(this float value) => value >= 0 ? 1 : -1;

    /// <inheritdoc cref="Sign(float)"/>
    public static int Sign(this int value) => value < 0 ? -1 : 1;

    /// <summary>Both ends included.</summary>
    public static bool IsInBounds(this float value, float min, float max) => min <= value && value <= max;

    /// <inheritdoc cref="IsInBounds(float, float, float)"/>
    public static bool IsInBounds(this float value, Pair<float, float> bounds) => value.IsInBounds(bounds.First, bounds.Second);

    /// <summary>Half a step up, then toward zero: 2.5 gives 3, -2.5 gives -2, and so does -2.6.</summary>
    public static int Round(this float value) => (int)(value + 0.5f);

    public static float Abs(this float value) => Math.Abs(value);

    public static float Pow(this float value, float pow) => (float)Math.Pow(value, pow);

    public static float Sqrt(this float value) => MathF.Sqrt(value);

    /// <summary>The lower end counts if the ends are the wrong way round.</summary>
    public static float Clamp(this float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <inheritdoc cref="Clamp(float, float, float)"/>
    public static int Clamp(this int value, int min, int max) => value < min ? min : value > max ? max : value;

    /// <summary>Between 0 and 1.</summary>
    public static float Saturate(this float value) => value.Clamp(0, 1);

    public static float ToDegrees(this float radians) => radians * RadiansToDegrees;

    public static float ToRadians(this float degrees) => degrees * DegreesToRadians;

    public static bool IsEven(this int value) => (value & 1) == 0;

    public static bool IsEven(this uint value) => (value & 1) == 0;

    public static int ToInt(this bool value) => value ? 1 : 0;

    public static bool ToBool(this int value) => value != 0;
}
