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
    public static float InOut(float t) => Both(In, t);

    public static float InSine(float t) => 1 - MathF.Cos(t * MathF.PI / 2);
    public static float OutSine(float t) => 1 - InSine(1 - t);
    public static float InOutSine(float t) => Both(InSine, t);

    public static float InExpo(float t) => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1));
    public static float OutExpo(float t) => 1 - InExpo(1 - t);

    public static float InBack(float t) => t * t * ((Swing + 1) * t - Swing);
    public static float OutBack(float t) => 1 - InBack(1 - t);

    public static float OutBounce(float t)
    {
        const float steepness = 7.5625f, part = 2.75f;
        if (t < 1 / part) return steepness * t * t;
        var (middle, low) = t < 2 / part ? (1.5f, 0.75f) : t < 2.5f / part ? (2.25f, 0.9375f) : (2.625f, 0.984375f);
        t -= middle / part;
        return steepness * t * t + low;
    }

    private static float Both(Func<float, float> ease, float t) => t < 0.5f ? ease(2 * t) / 2 : 1 - ease(2 - 2 * t) / 2;
}
