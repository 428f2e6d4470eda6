using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// Mixes all voices for the sound device. The game starts and changes voices while another thread calls <see cref="Mix"/>. Neither thread
/// waits for the other.
/// </summary>
public sealed class Mixer
{
    /// <summary>Number of audio frames that are mixed at a time (10 ms). Gains change linearly within a slice.</summary>
    private const int Slice = Synth.Rate / 100;

    /// <summary>Maximum reduction of the music volume during loud effects, as a fraction.</summary>
    private const float Depth = .4f;

    /// <summary>Maximum reduction of the music volume while a solo clip plays, as a fraction.</summary>
    internal const float SoloDepth = .4f;

    private readonly ConcurrentQueue<Voice> arrived = [];   // started by the game, not yet seen by the mixing thread
    private readonly List<Voice> voices = new(128);         // used only by the mixing thread
    private volatile float effects = 1, music = 1;
    private long frames;
    private float pressed, solo;                            // how much loud effects and solo clips currently lower the music, 0 to 1

    /// <summary>Volume of all sound effects, from 0 to 1. Silent effects keep playing.</summary>
    public float Effects
    {
        get => effects;
        set => effects = Math.Clamp(value, 0, 1);
    }

    /// <summary>Volume of all music, from 0 to 1. Silent music keeps playing.</summary>
    public float Music
    {
        get => music;
        set => music = Math.Clamp(value, 0, 1);
    }

    /// <summary>Length of the sound mixed so far, in seconds. A clip that is played now starts at this time.</summary>
    public double Time => Volatile.Read(ref frames) / (double)Synth.Rate;

    public Voice Play(Clip clip, float gain = 1, float pitch = 1, float pan = 0, bool music = false) =>
        Play(new Voice(clip, music) { Gain = gain, Pitch = pitch, Pan = pan });

    /// <summary>
    /// Queues a clip to start exactly on the last beat of another voice, whose final notes ring out over it. If the other voice is looping,
    /// it finishes its current loop first.
    /// </summary>
    public Voice PlayAfter(Voice before, Clip clip)
    {
        before.Loops = false;
        return Play(new Voice(clip, before.IsMusic, before) { Gain = before.Gain });
    }

    /// <summary>
    /// Fills the output with interleaved left and right samples at 48 kHz. Always call this on the same thread. It allocates no memory.
    /// </summary>
    public void Mix(Span<float> output)
    {
        while (arrived.TryDequeue(out var voice)) voices.Add(voice);
        Volatile.Write(ref frames, frames + output.Length / 2);
        output.Clear();
        for (int at = 0; at < output.Length; at += 2 * Slice)
            MixSlice(output[at..Math.Min(at + 2 * Slice, output.Length)]);
        voices.RemoveAll(static v => v.IsOver);
    }

    internal int Voices => voices.Count;

    private Voice Play(Voice voice)
    {
        arrived.Enqueue(voice);
        return voice;
    }

    /// <summary>Mixes a slice. Loud effects turn down the music for a moment, and solo clips do so for as long as they play.</summary>
    private void MixSlice(Span<float> output)
    {
        float soloTarget = 0;
        foreach (var voice in voices)
        {
            if (voice.IsMusic) continue;
            voice.Mix(output, effects);
            if (voice.Clip.IsSolo && !voice.IsOver) soloTarget = effects;
        }

        float peak = 0;
        foreach (float x in output) peak = Math.Max(peak, Math.Abs(x));

        // The music is turned down quickly and comes back slowly. Both rates are per full slice.
        float rate = peak > pressed ? .4f : .04f;
        float soloRate = soloTarget > solo ? .1f : .02f;
        pressed += (Math.Min(1, peak * 1.5f) - pressed) * rate * output.Length / (2 * Slice);
        solo += (soloTarget - solo) * soloRate * output.Length / (2 * Slice);

        foreach (var voice in voices)
        {
            if (voice.IsMusic) voice.Mix(output, music * (1 - Depth * pressed) * (1 - SoloDepth * solo));
        }

        foreach (ref float x in output) x = Bend(x);
    }

    /// <summary>Limits a sample to the range from -1 to 1. Values beyond 0.7 are compressed smoothly rather than cut off.</summary>
    private static float Bend(float x) =>
        Math.Abs(x) <= .7f ? x : MathF.Sign(x) * (.7f + .3f * MathF.Tanh((Math.Abs(x) - .7f) / .3f));
}
