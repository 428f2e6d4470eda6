using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// Adds up all voices for the sound device. The game plays and changes voices while another thread calls <see cref="Mix"/>;
/// neither waits for the other.
/// </summary>
public sealed class Mixer
{
    private const int Slice = Synth.Rate / 100;             // frames in which gains move in one straight line
    private const float Depth = .4f;                        // at most so much of the music gives way to what is loud
    internal const float SoloDepth = .4f;                   // and to a solo

    private readonly ConcurrentQueue<Voice> arrived = [];
    private readonly List<Voice> voices = new(128);         // belongs to the thread that mixes
    private volatile float effects = 1, music = 1;
    private long frames;
    private float pressed, solo;

    /// <summary>Volume of all effects, 0 to 1. What is silent goes on.</summary>
    public float Effects
    {
        get => effects;
        set => effects = Math.Clamp(value, 0, 1);
    }

    /// <summary>Volume of all music, 0 to 1. What is silent goes on.</summary>
    public float Music
    {
        get => music;
        set => music = Math.Clamp(value, 0, 1);
    }

    /// <summary>Seconds that have been mixed: what is played now begins there.</summary>
    public double Time => Volatile.Read(ref frames) / (double)Synth.Rate;

    public Voice Play(Clip clip, float gain = 1, float pitch = 1, float pan = 0, bool music = false) =>
        Play(new Voice(clip, music) { Gain = gain, Pitch = pitch, Pan = pan });

    /// <summary>
    /// Begins a clip on the very beat at which the one before it ends, while its last notes ring on. A loop ends with its present round.
    /// </summary>
    public Voice PlayAfter(Voice before, Clip clip)
    {
        before.Loops = false;
        return Play(new Voice(clip, before.IsMusic, before) { Gain = before.Gain });
    }

    /// <summary>Fills the output with left and right in turn, at 48 kHz. Always called by the same thread; allocates nothing.</summary>
    public void Mix(Span<float> output)
    {
        while (arrived.TryDequeue(out var voice)) voices.Add(voice);
        Volatile.Write(ref frames, frames + output.Length / 2);
        output.Clear();
        for (int at = 0; at < output.Length; at += 2 * Slice) MixSlice(output[at..Math.Min(at + 2 * Slice, output.Length)]);
        voices.RemoveAll(static v => v.IsOver);
    }

    /// <summary>How many are being mixed.</summary>
    internal int Voices => voices.Count;

    private Voice Play(Voice voice)
    {
        arrived.Enqueue(voice);
        return voice;
    }

    /// <summary>Loud effects press the music down for a moment, solos as long as they sound.</summary>
    private void MixSlice(Span<float> output)
    {
        float goal = 0;
        foreach (var voice in voices)
        {
            if (voice.IsMusic) continue;
            voice.Mix(output, effects);
            if (voice.Clip.IsSolo && !voice.IsOver) goal = effects;
        }
        float loud = 0;
        foreach (float x in output) loud = Math.Max(loud, Math.Abs(x));
        pressed += (Math.Min(1, loud * 1.5f) - pressed) * (loud > pressed ? .4f : .04f) * output.Length / (2 * Slice);
        solo += (goal - solo) * (goal > solo ? .1f : .02f) * output.Length / (2 * Slice);
        foreach (var voice in voices)
        {
            if (voice.IsMusic) voice.Mix(output, music * (1 - Depth * pressed) * (1 - SoloDepth * solo));
        }
        foreach (ref float x in output) x = Bend(x);
    }

    /// <summary>What is too much bends instead of breaking.</summary>
    private static float Bend(float x) =>
        Math.Abs(x) <= .7f ? x : MathF.Sign(x) * (.7f + .3f * MathF.Tanh((Math.Abs(x) - .7f) / .3f));
}
