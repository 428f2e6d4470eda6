namespace Kelthorn.Sound.Synthesis;

/// <summary>The pitch of a layer in Hz: its own path, and how a player bends it.</summary>
internal sealed class Bend
{
    private readonly BreakpointCurve pitch;
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? vibrato;
    private readonly float tuned, wander, slide, from;      // octaves; the slide in seconds
    private readonly Random random;
    private float drift;

    public Bend(Words words, Note note, VolumeEnvelope volume, float cents)
    {
        random = words.Random;
        pitch = words.Pitch(volume.Sung);
        if (words.Has("vibrato")) vibrato = (words.Course("vibrato", volume.Life, 0), words.Course("vibrato", volume.Life, 0, 1));
        (tuned, wander, slide, from) = (cents / 1200, words["wander", 0] / 1200, words["slide", 0], note.From / 12f);
    }

    /// <summary>Asked for in the order of time.</summary>
    public float At(float time)
    {
        float octaves = tuned;
        if (vibrato is var (rate, depth)) octaves += depth.At(time) / 12 * Math.Min(1, time / .3f) * MathF.Sin(MathF.Tau * rate.At(time) * time);
        if (wander > 0) octaves += drift += .004f * (wander * 40 * (random.NextSingle() - .5f) - drift);
        if (time < slide) octaves += from * (1 - time / slide) * (1 - time / slide);
        return pitch.At(time) * (octaves == 0 ? 1 : MathF.Pow(2, octaves));
    }
}
