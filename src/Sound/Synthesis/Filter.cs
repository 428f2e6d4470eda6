namespace Kelthorn.Sound.Synthesis;

/// <summary>Low, high or band pass of the second order; stays stable while its frequency moves.</summary>
internal sealed class Filter(FilterKind kind)
{
    private float a1, a2, a3, damping, s1, s2;

    public FilterKind Kind => kind;

    public void Set(float hz, float q)
    {
        float g = MathF.Tan(MathF.PI * Math.Clamp(hz, 10, 21000) / Synth.Rate);
        damping = 1 / q;
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    public float Next(float x)
    {
        float v3 = x - s2, band = a1 * s1 + a2 * v3, low = s2 + a2 * s1 + a3 * v3;
        s1 = 2 * band - s1 + Synth.Tiny;
        s2 = 2 * low - s2;
        return kind switch
        {
            FilterKind.Low => low,
            FilterKind.High => x - damping * band - low,
            _ => damping * band,
        };
    }
}
