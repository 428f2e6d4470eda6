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

    /// <summary>Returns the number of decimal digits, not counting the sign.</summary>
    public static int Digits(this int number) => number == 0 ? 1 : (int)Math.Ceiling(Math.Log10(Math.Abs((long)number) + 0.5));

    /// <summary>Returns 1 for zero and positive numbers, and -1 for negative numbers.</summary>
    public static int Sign(this float value) => value >= 0 ? 1 : -1;

    /// <summary>Returns 1 for zero and positive numbers, and -1 for negative numbers.</summary>
    public static int Sign(this int value) => value < 0 ? -1 : 1;

    /// <summary>Whether a value lies within a range, including both limits.</summary>
    public static bool IsInBounds(this float value, float min, float max) => min <= value && value <= max;

    /// <summary>Whether a value lies within a range, including both limits.</summary>
    public static bool IsInBounds(this float value, Pair<float, float> bounds) => value.IsInBounds(bounds.First, bounds.Second);

    /// <summary>
    /// Rounds a number by adding 0.5 and dropping the fraction. This is only correct for positive numbers: -2.6 becomes -2.
    /// </summary>
    public static int Round(this float value) => (int)(value + 0.5f);

    public static float Abs(this float value) => Math.Abs(value);

    public static float Pow(this float value, float pow) => (float)Math.Pow(value, pow);

    public static float Sqrt(this float value) => MathF.Sqrt(value);

    /// <summary>
    /// Clamps a value to a range. Unlike Math.Clamp, this doesn't throw an exception if the minimum is above the maximum.
    /// </summary>
    public static float Clamp(this float value, float min, float max) => value < min ? min : value > max ? max : value;

    /// <summary>
    /// Clamps a value to a range. Unlike Math.Clamp, this doesn't throw an exception if the minimum is above the maximum.
    /// </summary>
    public static int Clamp(this int value, int min, int max) => value < min ? min : value > max ? max : value;

    /// <summary>Clamps a value to the range from 0 to 1.</summary>
    public static float Saturate(this float value) => value.Clamp(0, 1);

    public static float ToDegrees(this float radians) => radians * RadiansToDegrees;

    public static float ToRadians(this float degrees) => degrees * DegreesToRadians;

    public static bool IsEven(this int value) => (value & 1) == 0;

    public static bool IsEven(this uint value) => (value & 1) == 0;

    public static int ToInt(this bool value) => value ? 1 : 0;

    public static bool ToBool(this int value) => value != 0;
}
