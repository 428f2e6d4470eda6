using System.Collections.Concurrent;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// Mixes all voices (clips that are being played) for the audio device. The game starts and changes voices while another thread calls
/// <see cref="Mix"/>. Neither thread blocks the other.
/// </summary>
public sealed class Mixer
{
    /// <summary>Length of a slice in audio frames (10 ms). Sound is mixed slice by slice, and gains change linearly within each.</summary>
    private const int SliceFrames = Synth.SampleRate / 100;

    /// <summary>Maximum reduction of the music volume during loud effects, as a fraction.</summary>
    private const float MaxEffectDucking = .4f;

    /// <summary>Maximum reduction of the music volume while a solo clip (see <see cref="Clip.IsSolo"/>) plays, as a fraction.</summary>
    internal const float MaxSoloDucking = .4f;

    private readonly ConcurrentQueue<Voice> newVoices = [];  // started by the game, not yet picked up by the mixing thread
    private readonly List<Voice> voices = new(128);          // used only by the mixing thread
    private volatile float effects = 1, music = 1;
    private long mixedFrames;
    private float effectDucking, soloDucking;               // how much loud effects and solo clips currently lower the music, 0 to 1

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

    /// <summary>Total duration mixed so far, in seconds. A clip that is started now begins at this time.</summary>
    public double Time => Volatile.Read(ref mixedFrames) / (double)Synth.SampleRate;

    public Voice Play(Clip clip, float gain = 1, float pitch = 1, float pan = 0, bool music = false) =>
        Play(new Voice(clip, music) { Gain = gain, Pitch = pitch, Pan = pan });

    /// <summary>
    /// Queues a clip to follow another voice without a gap. The last notes of the other voice ring out over the new clip. If the other
    /// voice is looping, it finishes its current loop first.
    /// </summary>
    public Voice PlayAfter(Voice previous, Clip clip)
    {
        previous.Loops = false;
        return Play(new Voice(clip, previous.IsMusic, previous) { Gain = previous.Gain });
    }

    /// <summary>
    /// Fills a buffer with interleaved stereo samples at 48 kHz. Must always be called on the same thread. Allocates no memory.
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

    /// <summary>Mixes one slice of audio. Loud effects lower the music volume briefly, and solo clips lower it while they play.</summary>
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

        // The music fades down quickly and back up slowly. Both rates are per full slice.
        float rate = peak > effectDucking ? .4f : .04f;
        float soloRate = soloTarget > soloDucking ? .1f : .02f;
        effectDucking += (Math.Min(1, peak * 1.5f) - effectDucking) * rate * output.Length / (2 * SliceFrames);
        soloDucking += (soloTarget - soloDucking) * soloRate * output.Length / (2 * SliceFrames);

        foreach (var voice in voices)
        {
            if (voice.IsMusic)
                voice.Mix(output, music * (1 - MaxEffectDucking * effectDucking) * (1 - MaxSoloDucking * soloDucking));
        }

        foreach (ref float x in output) x = SoftClip(x);
    }

    /// <summary>Limits a sample to the range from -1 to 1. Values beyond 0.7 are compressed smoothly rather than cut off.</summary>
    private static float SoftClip(float x) =>
        Math.Abs(x) <= .7f ? x : MathF.Sign(x) * (.7f + .3f * MathF.Tanh((Math.Abs(x) - .7f) / .3f));
}
