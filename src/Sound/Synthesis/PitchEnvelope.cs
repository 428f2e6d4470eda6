namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Pitch of a layer over time: the pitch from the sound file, plus detuning, vibrato, random drift and a slide from the previous note.
/// </summary>
internal sealed class PitchEnvelope
{
    private readonly BreakpointCurve writtenPitch;

    /// <summary>Vibrato rate in Hz and depth in semitones, or null for no vibrato.</summary>
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? vibrato;

    private readonly float detuneOctaves;
    private readonly float driftRange;
    private readonly float slideSeconds;
    private readonly float slideOctaves;
    private readonly Random random;
    private float driftOctaves;

    public PitchEnvelope(LayerParameters parameters, Note note, VolumeEnvelope volume, float detuneCents)
    {
        random = parameters.Random;
        writtenPitch = parameters.GetPitch(volume.PitchDuration);
        if (parameters.Has("vibrato"))
        {
            vibrato = (parameters.GetCurve("vibrato", volume.Duration, 0), parameters.GetCurve("vibrato", volume.Duration, 0, index: 1));
        }

        detuneOctaves = detuneCents / 1200;
        driftRange = parameters["wander", 0] / 1200;
        slideSeconds = parameters["slide", 0];
        slideOctaves = note.SlideFrom / 12f;
    }

    /// <summary>
    /// Returns the pitch in Hz at the given time in seconds. Call this in chronological order, because each call advances the random drift.
    /// </summary>
    public float At(float time)
    {
        const float vibratoFadeIn = .3f;                    // seconds
        const float driftSmoothing = .004f;
        const float driftGain = 40;                         // compensates for the smoothing

        float octaves = detuneOctaves;
        if (vibrato is var (rate, depth))
        {
            float strength = Math.Min(1, time / vibratoFadeIn);
            octaves += depth.At(time) / 12 * strength * MathF.Sin(MathF.Tau * rate.At(time) * time);
        }
        if (driftRange > 0)
        {
            driftOctaves += driftSmoothing * (driftRange * driftGain * (random.NextSingle() - .5f) - driftOctaves);
            octaves += driftOctaves;
        }
        if (time < slideSeconds)
        {
            float remaining = 1 - time / slideSeconds;
            octaves += slideOctaves * remaining * remaining;
        }

        return writtenPitch.At(time) * (octaves == 0 ? 1 : MathF.Pow(2, octaves));
    }
}
