namespace Kelthorn.Sound.Synthesis;

/// <summary>FM synthesis source for glass, metal and laser sounds. One sine wave modulates the phase of another.</summary>
/// <param name="ratio">Modulator frequency, as a multiple of the pitch.</param>
/// <param name="depth">Modulation depth over time, in radians.</param>
internal sealed class Bell(float ratio, BreakpointCurve depth) : Source
{
    private float carrierPhase;
    private float modulatorPhase;
    private float time;

    public override float Next(float hz)
    {
        time += 1f / Synth.SampleRate;
        carrierPhase = (carrierPhase + hz / Synth.SampleRate) % 1;
        modulatorPhase = (modulatorPhase + hz * ratio / Synth.SampleRate) % 1;
        return MathF.Sin(MathF.Tau * carrierPhase + depth.At(time) * MathF.Sin(MathF.Tau * modulatorPhase));
    }
}
