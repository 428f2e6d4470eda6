namespace Kelthorn.Sound.Synthesis;

/// <summary>Second-order low-pass, high-pass or band-pass filter. Stays stable while its frequency changes.</summary>
internal sealed class Filter(FilterKind kind)
{
    private float a1, a2, a3;
    private float damping;
    private float bandState, lowState;

    public FilterKind Kind => kind;

    /// <summary>Changes the filter's frequency and resonance.</summary>
    /// <param name="hz">Cutoff frequency, or centre frequency of a band-pass filter.</param>
    /// <param name="q">Resonance. Higher values emphasise the cutoff frequency, or narrow the band of a band-pass filter.</param>
    public void Set(float hz, float q)
    {
        float g = MathF.Tan(MathF.PI * Math.Clamp(hz, 10, 21000) / Synth.SampleRate);
        damping = 1 / q;
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }

    /// <summary>Filters the next sample.</summary>
    public float Next(float x)
    {
        float v3 = x - lowState;
        float band = a1 * bandState + a2 * v3;
        float low = lowState + a2 * bandState + a3 * v3;
        bandState = 2 * band - bandState + Synth.Tiny;
        lowState = 2 * low - lowState;
        return kind switch
        {
            FilterKind.Low => low,
            FilterKind.High => x - damping * band - low,
            _ => damping * band,
        };
    }
}
