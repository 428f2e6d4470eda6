namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Volume envelope of a layer. These parameters in the sound file shape it, all in seconds:
/// <para>"up": attack time.</para>
/// <para>"hold": time at which the volume starts to fall.</para>
/// <para>"fall": time that it takes to fall by 60 dB.</para>
/// <para>"stop": time that it takes to fall by 60 dB after the note has ended. 0 lets the sound ring.</para>
/// </summary>
internal sealed class VolumeEnvelope
{
    private readonly float riseSeconds;
    private readonly float holdSeconds;
    private readonly float fallSeconds;
    private readonly float stopSeconds;
    private readonly float noteSeconds;

    /// <summary>Whether the envelope fades the sound out. False for sources that decay by themselves.</summary>
    private readonly bool fadesOut;

    private readonly BreakpointCurve gain;

    /// <summary>Tremolo rate in Hz and depth from 0 to 1, or null for no tremolo.</summary>
    private readonly (BreakpointCurve Rate, BreakpointCurve Depth)? tremolo;

    private readonly float tremoloPhase;

    public VolumeEnvelope(LayerParameters parameters, Note note, Source source)
    {
        riseSeconds = parameters["up", .001f];
        fallSeconds = parameters["fall", .3f];
        stopSeconds = parameters["stop", 0];
        noteSeconds = note.Seconds;
        holdSeconds = parameters["hold", 0];
        if (source is Speech speech)
        {
            holdSeconds = speech.Seconds;
            fallSeconds = .04f;
        }
        holdSeconds = Math.Max(holdSeconds, riseSeconds);
        Duration = stopSeconds > 0 ? Math.Min(holdSeconds + fallSeconds, noteSeconds + stopSeconds) : holdSeconds + fallSeconds;

        fadesOut = !source.DecaysByItself;
        gain = parameters.GetCurve("gain", Duration, 0);
        if (parameters.Has("tremble"))
            tremolo = (parameters.GetCurve("tremble", Duration, 0), parameters.GetCurve("tremble", Duration, 0, index: 1));
        tremoloPhase = parameters.Random.NextSingle();
    }

    /// <summary>Duration of the whole sound, in seconds.</summary>
    public float Duration { get; }

    /// <summary>
    /// Time over which the layer's pitch changes, in seconds. This is the "hold" time, or the whole duration if the sound isn't held.
    /// </summary>
    public float PitchDuration => holdSeconds > riseSeconds ? holdSeconds : Duration;

    /// <summary>Returns the volume factor at the given time in seconds, measured from the start of the layer.</summary>
    public float At(float time)
    {
        const float fadeOut = .004f;                        // seconds; avoids a click at the end

        float x = Loudness.DecibelsToFactor(gain.At(time))
            * Math.Min(1, riseSeconds > 0 ? time / riseSeconds : 1)
            * Math.Clamp((Duration - time) / fadeOut, 0, 1);
        if (time > holdSeconds && fadesOut) x *= MathF.Pow(.001f, (time - holdSeconds) / fallSeconds);
        if (stopSeconds > 0 && time > noteSeconds) x *= MathF.Pow(.001f, (time - noteSeconds) / stopSeconds);
        if (tremolo is var (rate, depth))
        {
            float wave = .5f + .5f * MathF.Sin(MathF.Tau * (rate.At(time) * time + tremoloPhase));
            x *= 1 - depth.At(time) * wave;
        }
        return x;
    }
}
