namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Volume of a layer over time. These parameters shape it, all in seconds:
/// <para>"up" is how long the volume rises.</para>
/// <para>"hold" is the time after which the volume starts to fall.</para>
/// <para>"fall" is how long the volume takes to fall by 60 dB.</para>
/// <para>"stop" is how long the sound takes to fade after the note has ended. 0 lets the sound ring.</para>
/// </summary>
internal sealed class VolumeEnvelope
{
    private readonly float up;
    private readonly float hold;
    private readonly float fall;
    private readonly float stop;
    private readonly float held;

    /// <summary>Whether the envelope fades the sound out. Some sources decay by themselves.</summary>
    private readonly bool falls;

    private readonly BreakpointCurve gain;

    /// <summary>Rate in Hz and depth from 0 to 1, or null without tremolo.</summary>
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? tremble;

    private readonly float beat;

    public VolumeEnvelope(Words words, Note note, Source source)
    {
        up = words["up", .001f];
        fall = words["fall", .3f];
        stop = words["stop", 0];
        held = note.Seconds;
        hold = words["hold", 0];
        if (source is Speech speech)
        {
            hold = speech.Seconds;
            fall = .04f;
        }
        hold = Math.Max(hold, up);
        Life = stop > 0 ? Math.Min(hold + fall, held + stop) : hold + fall;

        falls = !source.Fades;
        gain = words.Course("gain", Life, 0);
        if (words.Has("tremble")) tremble = (words.Course("tremble", Life, 0), words.Course("tremble", Life, 0, which: 1));
        beat = words.Random.NextSingle();
    }

    /// <summary>Duration of the whole sound, in seconds.</summary>
    public float Life { get; }

    /// <summary>
    /// Time over which the written pitch changes, in seconds. This is the "hold" time, or the whole duration if the sound isn't held.
    /// </summary>
    public float Sung => hold > up ? hold : Life;

    /// <summary>Returns the volume factor at a time.</summary>
    public float At(float time)
    {
        const float fadeOut = .004f;                        // seconds; avoids a click at the end

        float x = Loudness.Amplitude(gain.At(time)) * Math.Min(1, up > 0 ? time / up : 1) * Math.Clamp((Life - time) / fadeOut, 0, 1);
        if (time > hold && falls) x *= MathF.Pow(.001f, (time - hold) / fall);
        if (stop > 0 && time > held) x *= MathF.Pow(.001f, (time - held) / stop);
        if (tremble is var (rate, depth))
        {
            float wave = .5f + .5f * MathF.Sin(MathF.Tau * (rate.At(time) * time + beat));
            x *= 1 - depth.At(time) * wave;
        }
        return x;
    }
}
