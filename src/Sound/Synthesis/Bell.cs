namespace Kelthorn.Sound.Synthesis;

/// <summary>A sine whose phase is pushed by another one: glass, metal, beams.</summary>
internal sealed class Bell(float ratio, BreakpointCurve depth) : Source
{
    private float carrier, pusher, time;

    public override float Next(float hz)
    {
        time += 1f / Synth.Rate;
        carrier = (carrier + hz / Synth.Rate) % 1;
        pusher = (pusher + hz * ratio / Synth.Rate) % 1;
        return MathF.Sin(MathF.Tau * carrier + depth.At(time) * MathF.Sin(MathF.Tau * pusher));
    }
}
