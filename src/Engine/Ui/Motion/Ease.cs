namespace Kelthorn.Engine;

/// <summary>
/// Easing functions for animations. They map elapsed time to progress, both from 0 to 1. Pass them as method groups, such as
/// <c>Ease.OutBack</c>.
/// </summary>
public static class Ease
{
    /// <summary>
    /// Strength of the overshoot in <see cref="InBack"/> and <see cref="OutBack"/>. With this value, they overshoot by a tenth of the
    /// animated range.
    /// </summary>
    private const float Overshoot = 1.70158f;

    public static float Linear(float t) => t;

    /// <summary>Smoothstep: starts and ends slowly.</summary>
    public static float Smooth(float t) => t * t * (3 - 2 * t);

    /// <summary>Slows down towards the end, but more gently than <see cref="Out"/>.</summary>
    public static float OutQuad(float t) => 1 - (1 - t) * (1 - t);

    public static float In(float t) => t * t * t;
    public static float Out(float t) => 1 - In(1 - t);

    public static float InSine(float t) => 1 - MathF.Cos(t * MathF.PI / 2);
    public static float OutSine(float t) => 1 - InSine(1 - t);
    public static float InOutSine(float t) => (1 - MathF.Cos(t * MathF.PI)) / 2;

    public static float InBack(float t) => t * t * ((Overshoot + 1) * t - Overshoot);
    public static float OutBack(float t) => 1 - InBack(1 - t);
}
