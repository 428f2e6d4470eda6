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
    private const int SliceFrames = Synth.SampleRate / 100;

    /// <summary>Maximum reduction of the music volume during loud effects, as a fraction.</summary>
    private const float MaxEffectDucking = .4f;

    /// <summary>Maximum reduction of the music volume while a solo clip plays, as a fraction.</summary>
    internal const float MaxSoloDucking = .4f;

    private readonly ConcurrentQueue<Voice> newVoices = [];   // started by the game, not yet seen by the mixing thread
    private readonly List<Voice> voices = new(128);         // used only by the mixing thread
    private volatile float effects = 1, music = 1;
    private long mixedFrames;
    private float effectDucking, soloDucking;                            // how much loud effects and solo clips currently lower the music, 0 to 1

    /// <summary>Volume of all sound effects, from 0 to 1. Silent effects keep playing.</summary>
    public float EffectsVolume
    {
        get => effects;
        set => effects = Math.Clamp(value, 0, 1);
    }

    /// <summary>Volume of all music, from 0 to 1. Silent music keeps playing.</summary>
    public float MusicVolume
    {
        get => music;
        set => music = Math.Clamp(value, 0, 1);
    }

    /// <summary>Length of the sound mixed so far, in seconds. A clip that is played now starts at this time.</summary>
    public double Time => Volatile.Read(ref mixedFrames) / (double)Synth.SampleRate;

    public Voice Play(Clip clip, float gain = 1, float pitch = 1, float pan = 0, bool music = false) =>
        Play(new Voice(clip, music) { Gain = gain, Pitch = pitch, Pan = pan });

    /// <summary>
    /// Queues a clip to start exactly on the last beat of another voice, whose final notes ring out over it. If the other voice is looping,
    /// it finishes its current loop first.
    /// </summary>
    public Voice PlayAfter(Voice previous, Clip clip)
    {
        previous.Loops = false;
        return Play(new Voice(clip, previous.IsMusic, previous) { Gain = previous.Gain });
    }

    /// <summary>
    /// Fills the output with interleaved left and right samples at 48 kHz. Always call this on the same thread. It allocates no memory.
    /// </summary>
    public void Mix(Span<float> output)
    {
        while (newVoices.TryDequeue(out var voice)) voices.Add(voice);
        Volatile.Write(ref mixedFrames, mixedFrames + output.Length / 2);
        output.Clear();
        for (int at = 0; at < output.Length; at += 2 * SliceFrames)
            MixSlice(output[at..Math.Min(at + 2 * SliceFrames, output.Length)]);
        voices.RemoveAll(static v => v.IsFinished);
    }

    internal int VoiceCount => voices.Count;

    private Voice Play(Voice voice)
    {
        newVoices.Enqueue(voice);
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
            if (voice.Clip.IsSolo && !voice.IsFinished) soloTarget = effects;
        }

        float peak = 0;
        foreach (float x in output) peak = Math.Max(peak, Math.Abs(x));

        // The music is turned down quickly and comes back slowly. Both rates are per full slice.
        float rate = peak > effectDucking ? .4f : .04f;
        float soloRate = soloTarget > soloDucking ? .1f : .02f;
        effectDucking += (Math.Min(1, peak * 1.5f) - effectDucking) * rate * output.Length / (2 * SliceFrames);
        soloDucking += (soloTarget - soloDucking) * soloRate * output.Length / (2 * SliceFrames);

        foreach (var voice in voices)
        {
            if (voice.IsMusic) voice.Mix(output, music * (1 - MaxEffectDucking * effectDucking) * (1 - MaxSoloDucking * soloDucking));
        }

        foreach (ref float x in output) x = SoftClip(x);
    }

    /// <summary>Limits a sample to the range from -1 to 1. Values beyond 0.7 are compressed smoothly rather than cut off.</summary>
    private static float SoftClip(float x) =>
        Math.Abs(x) <= .7f ? x : MathF.Sign(x) * (.7f + .3f * MathF.Tanh((Math.Abs(x) - .7f) / .3f));
}
