namespace Kelthorn.Sound.Synthesis;

/// <summary>Sine, triangle, saw and pulse; edges are rounded so that high notes stay clean.</summary>
internal sealed class Wave(string shape, float phase, float width) : Source
{
    private readonly char shape = shape[..2] == "si" ? '~' : shape[0];

    public override float Next(float hz)
    {
        float step = hz / Synth.Rate, p = phase;
        phase += step;
        phase -= MathF.Floor(phase);
        return shape switch
        {
            '~' => MathF.Sin(MathF.Tau * p),
            't' => 1 - 4 * MathF.Abs(p - .5f),
            's' => 2 * p - 1 - Edge(p, step),
            _ => (p < width ? 1 : -1) + Edge(p, step) - Edge((p - width + 1) % 1, step) + 1 - 2 * width,
        };
    }

    /// <summary>What an edge at phase 0 lacks to be smooth.</summary>
    private static float Edge(float p, float step)
    {
        if (p < step)
        {
            p /= step;
            return 2 * p - p * p - 1;
        }
        if (p > 1 - step)
        {
            p = (p - 1) / step;
            return p * p + 2 * p + 1;
        }
        return 0;
    }
}
