namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A plucked string, simulated with the Karplus-Strong algorithm: a short waveform gets softer and duller each time it repeats.
/// </summary>
internal sealed class PluckedString : Source
{
    /// <summary>
    /// Circular buffer with one period of the string's vibration. Each sample is damped after it has been played, ready for the next
    /// period.
    /// </summary>
    private readonly float[] vibration;

    /// <summary>Factor by which the volume changes from one period to the next.</summary>
    private readonly float decayFactor;

    /// <summary>How strongly high frequencies are damped in each period, from 0 (not at all) to 0.5.</summary>
    private readonly float damping;

    /// <summary>
    /// Coefficient of the all-pass filter that tunes the string. The filter adds a fractional delay, because a period is rarely a whole
    /// number of samples.
    /// </summary>
    private readonly float tuningCoefficient;

    private float previousSample;
    private float previousDamped;
    private float tunedSample;
    private int position;

    /// <param name="hz">Pitch of the string, in Hz.</param>
    /// <param name="ringSeconds">Time until the sound has faded by 60 dB, in seconds.</param>
    /// <param name="brightness">Brightness of the sound, from 0 (plucked with a finger) to 1 (with a thin pick).</param>
    /// <param name="pickPosition">Position at which the string is plucked, as a fraction of its length.</param>
    public PluckedString(float hz, float ringSeconds, float brightness, float pickPosition)
    {
        damping = .5f * (1 - .9f * MathF.Sqrt(brightness));
        float period = Synth.SampleRate / hz - damping;     // in samples, without the delay that the damping adds
        int length = Math.Max(2, (int)(period - .3f));
        float remainder = period - length;
        tuningCoefficient = (1 - remainder) / (1 + remainder);
        decayFactor = MathF.Pow(.001f, 1 / (hz * ringSeconds));

        // Start with the string pulled into a triangle. For a brighter sound, blend in the triangle's slope, which has more high
        // frequencies.
        vibration = new float[length];
        for (int i = 0; i < length; i++)
        {
            float x = (i + .5f) / length;
            float triangle = x < pickPosition ? x / pickPosition : (1 - x) / (1 - pickPosition);
            float slope = x < pickPosition ? 1 - pickPosition : -pickPosition;
            vibration[i] = (1 - brightness) * (2 * triangle - 1) + brightness * slope;
        }
    }

    public override bool DecaysByItself => true;

    public override float Next(float hz)
    {
        float x = vibration[position];
        float damped = (1 - damping) * x + damping * previousSample;
        previousSample = x;
        tunedSample = tuningCoefficient * (damped - tunedSample) + previousDamped + Synth.Tiny;
        previousDamped = damped;
        vibration[position] = tunedSample * decayFactor;
        position = (position + 1) % vibration.Length;
        return x;
    }
}
