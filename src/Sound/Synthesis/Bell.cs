namespace Kelthorn.Sound.Synthesis;

/// <summary>Frequency modulation: one sine wave modulates the phase of another. Used for the sound of glass, metal and lasers.</summary>
/// <param name="ratio">Frequency of the modulating wave, as a multiple of the pitch.</param>
/// <param name="depth">Strength of the modulation over time, in radians.</param>
internal sealed class Bell(float ratio, BreakpointCurve depth) : Source
{
    private float carrier;
    private float pusher;
    private float time;

    public override float Next(float hz)
    {
        time += 1f / Synth.Rate;
        carrier = (carrier + hz / Synth.Rate) % 1;
        pusher = (pusher + hz * ratio / Synth.Rate) % 1;
        return MathF.Sin(MathF.Tau * carrier + depth.At(time) * MathF.Sin(MathF.Tau * pusher));
    }
}
