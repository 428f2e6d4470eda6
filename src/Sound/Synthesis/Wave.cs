namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Oscillator that generates a sine, triangle, sawtooth or pulse wave. Jumps in the wave are smoothed (PolyBLEP), because aliasing would
/// make high notes sound harsh.
/// </summary>
/// <param name="shape">"sine", "tri", "saw" or "pulse".</param>
/// <param name="phase">Initial phase, from 0 to 1.</param>
/// <param name="width">Pulse width, as a fraction of the period. Ignored by the other shapes.</param>
internal sealed class Wave(string shape, float phase, float width) : Source
{
    private readonly char shape = shape[..2] == "si" ? '~' : shape[0]; // "sine" and "saw" start with the same letter

    public override float Next(float hz)
    {
        float step = hz / Synth.SampleRate;
        float p = phase;
        phase += step;
        phase -= MathF.Floor(phase);
        return shape switch
        {
            '~' => MathF.Sin(MathF.Tau * p),
            't' => 1 - 4 * MathF.Abs(p - .5f),
            's' => 2 * p - 1 - GetJumpCorrection(p, step),
            _ => (p < width ? 1 : -1) + GetJumpCorrection(p, step) - GetJumpCorrection((p - width + 1) % 1, step) + 1 - 2 * width,
        };
    }

    /// <summary>Returns the PolyBLEP correction, which smooths the jump at phase 0 to reduce aliasing.</summary>
    /// <param name="p">Current phase relative to the jump, from 0 to 1.</param>
    /// <param name="step">Phase increment per sample.</param>
    private static float GetJumpCorrection(float p, float step)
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
