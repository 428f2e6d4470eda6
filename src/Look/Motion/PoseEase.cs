using static System.MathF;

namespace Kelthorn.Look;

/// <summary>Easing that moves a pose value towards its target, like a damped spring or a falling object.</summary>
/// <param name="Hertz">Oscillations of the spring per second, or 0 for a fall.</param>
/// <param name="Damping">Damping ratio of the spring. At 1 or more, it doesn't overshoot.</param>
/// <param name="Push">
/// Initial speed towards the target, as a fraction of the spring's maximum speed without damping. With a negative value, the movement
/// starts slightly in the opposite direction.
/// </param>
internal readonly record struct PoseEase(float Hertz, float Damping, float Push = 0)
{
    /// <summary>Duration of a fall, in seconds.</summary>
    private const float FallTime = .36f;

    /// <summary>Duration of the bounce after a fall, as a fraction of <see cref="FallTime"/>.</summary>
    private const float BounceTime = .7f;

    /// <summary>Height of the bounce, as a fraction of the fall's height.</summary>
    private const float BounceHeight = .07f;

    /// <summary>Default easing: a deliberate movement that swings back slightly before it starts.</summary>
    public static readonly PoseEase Default = new(2.1f, .75f, -.14f);

    /// <summary>All easings, keyed by their names in content/Look/moves.txt.</summary>
    public static readonly Dictionary<string, PoseEase> ByName = new()
    {
        ["go"] = Default,
        ["quick"] = new(3.6f, .68f, -.1f),
        ["soft"] = new(1.7f, .9f),           // settles gently
        ["hit"] = new(3.4f, .42f, 1),        // starts at full speed and overshoots
        ["fall"] = new(0, 0),                // accelerates until the ground stops it
        ["twang"] = new(15, .2f),            // a released bowstring
        ["blend"] = new(3, 1),               // takes about 0.3 seconds and doesn't overshoot
        ["at-once"] = new(60, 1),
    };

    /// <summary>
    /// Speed that <see cref="Push"/> adds when the target changes. At 1, it would take one second to cover the distance to the new target.
    /// </summary>
    public float PushSpeed => Push * Hertz * Tau;

    /// <summary>
    /// Advances a pose value towards its target. The formula is exact for any time span. A fall must be advanced from its start in a single
    /// call, because each call begins a new one.
    /// </summary>
    /// <param name="x">The value to change.</param>
    /// <param name="v">Current rate of change of the value, per second.</param>
    /// <param name="target">Target of the value.</param>
    /// <param name="time">Elapsed time, in seconds.</param>
    public void Advance(ref float x, ref float v, float target, float time)
    {
        if (time <= 0 || (x == target && v == 0))
            return;

        float d = x - target;
        float w = Hertz * Tau;
        float a = Damping * w;
        float e = Exp(-a * time);
        if (Hertz == 0)
        {
            float u = time / FallTime;
            if (u < 1)
            {
                float left = 1 - u;
                x = target + d * (1 - u * u) + v * time * left * left;
                v = -2 * d * u / FallTime;
            }
            else
            {
                x = target + d * BounceHeight * Sin(Min(u - 1, BounceTime) / BounceTime * PI);
                v = 0;
            }
        }
        else if (Damping >= 1)
            (x, v) = (target + (d + (v + w * d) * time) * e, (v - w * (v + w * d) * time) * e);
        else
        {
            float f = w * Sqrt(1 - Damping * Damping);
            var (sin, cos) = SinCos(f * time);
            (x, v) = (target + e * (d * cos + (v + a * d) / f * sin), e * (v * cos - (a * v + w * w * d) / f * sin));
        }
    }
}
