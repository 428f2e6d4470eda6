namespace Kelthorn.Sound.Synthesis;

/// <summary>A plucked string: a waveform that repeats and becomes softer and duller each time.</summary>
internal sealed class Plucked : Source
{
    /// <summary>One period of the string's vibration. Each sample is replaced after it has been played.</summary>
    private readonly float[] line;

    /// <summary>Volume factor that is applied in each period.</summary>
    private readonly float loss;

    /// <summary>How strongly high frequencies are damped in each period. 0 is not at all.</summary>
    private readonly float soft;

    /// <summary>
    /// Coefficient of the all-pass filter that tunes the string. The filter adds a delay of less than a sample, because a period isn't a
    /// whole number of samples.
    /// </summary>
    private readonly float tune;

    private float last;
    private float before;
    private float tuned;
    private int at;

    /// <param name="hz">Pitch.</param>
    /// <param name="ring">Time until the sound is 60 dB softer, in seconds.</param>
    /// <param name="bright">Brightness of the sound, from 0 (plucked with a finger) to 1 (with a thin pick).</param>
    /// <param name="pick">Where the string is plucked, as a fraction of its length.</param>
    public Plucked(float hz, float ring, float bright, float pick)
    {
        soft = .5f * (1 - .9f * MathF.Sqrt(bright));
        float period = Synth.Rate / hz - soft;              // in samples, without the delay that the damping adds
        int length = Math.Max(2, (int)(period - .3f));
        float remainder = period - length;
        tune = (1 - remainder) / (1 + remainder);
        loss = MathF.Pow(.001f, 1 / (hz * ring));

        // The string starts in the shape of a triangle. The brighter the sound, the more it starts with the slope of the triangle instead.
        line = new float[length];
        for (int i = 0; i < length; i++)
        {
            float x = (i + .5f) / length;
            float triangle = x < pick ? x / pick : (1 - x) / (1 - pick);
            float slope = x < pick ? 1 - pick : -pick;
            line[i] = (1 - bright) * (2 * triangle - 1) + bright * slope;
        }
    }

    public override bool Fades => true;

    public override float Next(float hz)
    {
        float x = line[at];
        float damped = (1 - soft) * x + soft * last;
        last = x;
        tuned = tune * (damped - tuned) + before + Synth.Tiny;
        before = damped;
        line[at] = tuned * loss;
        at = (at + 1) % line.Length;
        return x;
    }
}
