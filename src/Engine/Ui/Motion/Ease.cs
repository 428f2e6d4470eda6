namespace Kelthorn.Engine;

/// <summary>How something moves from 0 to 1 while its time runs from 0 to 1. Pass them as they are: <c>ease: Ease.OutBack</c>.</summary>
public static class Ease
{
    private const float Swing = 1.70158f;                   // goes a tenth too far

    public static float Linear(float t) => t;

    /// <summary>Gently at both ends.</summary>
    public static float Smooth(float t) => t * t * (3 - 2 * t);

    /// <summary>Like <see cref="Out"/>, but braking all the way.</summary>
    public static float OutSquare(float t) => 1 - (1 - t) * (1 - t);

    public static float In(float t) => t * t * t;
    public static float Out(float t) => 1 - In(1 - t);

    public static float InSine(float t) => 1 - MathF.Cos(t * MathF.PI / 2);
    public static float OutSine(float t) => 1 - InSine(1 - t);
    public static float InOutSine(float t) => (1 - MathF.Cos(t * MathF.PI)) / 2;

    public static float InBack(float t) => t * t * ((Swing + 1) * t - Swing);
    public static float OutBack(float t) => 1 - InBack(1 - t);
}
