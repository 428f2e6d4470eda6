namespace Kelthorn.Sound.Synthesis;

/// <summary>How loud a layer is: it rises ("up"), stays ("hold"), falls by 60 dB ("fall"); "stop" damps it when the note ends.</summary>
internal sealed class VolumeEnvelope
{
    private readonly float up, hold, fall, stop, held, beat;
    private readonly bool falls;
    private readonly BreakpointCurve gain;
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? tremble;

    public VolumeEnvelope(Words words, Note note, Source source)
    {
        (up, fall, stop, held) = (words["up", .001f], words["fall", .3f], words["stop", 0], note.Seconds);
        hold = words["hold", 0];
        if (source is Speech speech) (hold, fall) = (speech.Seconds, .04f);
        hold = Math.Max(hold, up);
        Life = stop > 0 ? Math.Min(hold + fall, held + stop) : hold + fall;
        falls = !source.Fades;
        gain = words.Course("gain", Life, 0);
        if (words.Has("tremble")) tremble = (words.Course("tremble", Life, 0), words.Course("tremble", Life, 0, 1));
        beat = words.Random.NextSingle();
    }

    /// <summary>Seconds until nothing is heard any more.</summary>
    public float Life { get; }

    /// <summary>A pitch moves while the sound is held, or all its life if it isn't.</summary>
    public float Sung => hold > up ? hold : Life;

    public float At(float time)
    {
        float x = Loudness.Amplitude(gain.At(time)) * Math.Min(1, up > 0 ? time / up : 1) * Math.Clamp((Life - time) / .004f, 0, 1);
        if (time > hold && falls) x *= MathF.Pow(.001f, (time - hold) / fall);
        if (stop > 0 && time > held) x *= MathF.Pow(.001f, (time - held) / stop);
        if (tremble is var (rate, depth)) x *= 1 - depth.At(time) * (.5f + .5f * MathF.Sin(MathF.Tau * (rate.At(time) * time + beat)));
        return x;
    }
}
