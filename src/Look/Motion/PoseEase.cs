using static System.MathF;

namespace Kelthorn.Look;

/// <summary>How a number travels to its goal: on a spring (swings per second, damping, first push), or falling.</summary>
internal readonly record struct PoseEase(float Hertz, float Damping, float Push = 0)
{
    private const float FallTime = .36f;

    /// <summary>On purpose: a little back first, then there.</summary>
    public static readonly PoseEase Go = new(2.1f, .75f, -.14f);

    public static readonly Dictionary<string, PoseEase> ByName = new()
    {
        ["go"] = Go,
        ["quick"] = new(3.6f, .68f, -.1f),
        ["soft"] = new(1.7f, .9f),           // coming to rest
        ["hit"] = new(3.4f, .42f, 1),        // struck: full speed at once, swings out
        ["fall"] = new(0, 0),                // faster and faster, stopped by the ground
        ["twang"] = new(15, .2f),            // a string let go
        ["blend"] = new(3, 1),               // 0.3 s, never beyond
        ["at-once"] = new(60, 1),
    };

    /// <summary>The push that a new goal gives, in units per second for each unit of the way.</summary>
    public float Kick => Push * Hertz * Tau;

    /// <summary>Moves x and its speed v on by any time in one exact step, so the frame rate does not matter.</summary>
    public void Run(ref float x, ref float v, float goal, float time)
    {
        if (time <= 0 || (x == goal && v == 0))
            return;
        float d = x - goal, w = Hertz * Tau, a = Damping * w, e = Exp(-a * time);
        if (Hertz == 0)
        {
            float u = time / FallTime, left = Max(1 - u, 0);
            x = u < 1 ? goal + d * (1 - u * u) + v * time * left * left : goal + d * .07f * Sin(Min(u - 1, .7f) / .7f * PI);
            v = u < 1 ? -2 * d * u / FallTime : 0;
        }
        else if (Damping >= 1)
            (x, v) = (goal + (d + (v + w * d) * time) * e, (v - w * (v + w * d) * time) * e);
        else
        {
            float f = w * Sqrt(1 - Damping * Damping);
            var (sin, cos) = SinCos(f * time);
            (x, v) = (goal + e * (d * cos + (v + a * d) / f * sin), e * (v * cos - (a * v + w * w * d) / f * sin));
        }
    }
}
