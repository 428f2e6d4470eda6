namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Pitch of a layer over time: the written pitch, plus detuning, vibrato, random drift and a slide from the previous note.
/// </summary>
internal sealed class Bend
{
    private readonly BreakpointCurve pitch;

    /// <summary>Rate in Hz and depth in semitones, or null without vibrato.</summary>
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? vibrato;

    private readonly float tuned;
    private readonly float wander;
    private readonly float slide;
    private readonly float from;
    private readonly Random random;
    private float drift;

    public Bend(Words words, Note note, VolumeEnvelope volume, float cents)
    {
        random = words.Random;
        pitch = words.Pitch(volume.Sung);
        if (words.Has("vibrato"))
        {
            vibrato = (words.Course("vibrato", volume.Life, 0), words.Course("vibrato", volume.Life, 0, which: 1));
        }

        tuned = cents / 1200;
        wander = words["wander", 0] / 1200;
        slide = words["slide", 0];
        from = note.From / 12f;
    }

    /// <summary>Returns the pitch in Hz. Call this in order of time, because each call continues the random drift.</summary>
    public float At(float time)
    {
        const float vibratoFadeIn = .3f;                    // seconds
        const float driftSmoothing = .004f;
        const float driftGain = 40;                         // makes up for the smoothing

        float octaves = tuned;
        if (vibrato is var (rate, depth))
        {
            float strength = Math.Min(1, time / vibratoFadeIn);
            octaves += depth.At(time) / 12 * strength * MathF.Sin(MathF.Tau * rate.At(time) * time);
        }
        if (wander > 0)
        {
            drift += driftSmoothing * (wander * driftGain * (random.NextSingle() - .5f) - drift);
            octaves += drift;
        }
        if (time < slide)
        {
            float remaining = 1 - time / slide;
            octaves += from * remaining * remaining;
        }

        return pitch.At(time) * (octaves == 0 ? 1 : MathF.Pow(2, octaves));
    }
}
