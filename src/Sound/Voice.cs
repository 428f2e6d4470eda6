using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// One clip that is being played. The game may change it at any time; gain and pan glide, so nothing clicks.
/// The mixer reads these settings on the thread of the sound device.
/// </summary>
public sealed class Voice
{
    private const float Quick = 100;                        // gain per second: from full to silence in 10 ms
    private const float Late = .3f;                         // seconds after which an effect would seem to belong to something else

    private readonly Voice? before;
    private volatile bool hasEnded, isOver, isStopping;
    private volatile float gain, perSecond = Quick, pitch = 1, pan;

    // used by the mixer's thread only
    private bool hasBegun;
    private double position;                                // in frames of the recording
    private float level, left, right, waited;

    internal Voice(Clip clip, bool isMusic, Voice? before = null) => (Clip, IsMusic, Loops, this.before) = (clip, isMusic, clip.Loops, before);

    public Clip Clip { get; }
    public bool IsMusic { get; }

    /// <summary>Whether it begins again at its end. At first this is as the clip was made.</summary>
    public bool Loops { get; set; }

    /// <summary>1 is as made. A voice at 0 plays on silently.</summary>
    public float Gain
    {
        get => gain;
        set => FadeTo(value, Quick);
    }

    /// <summary>1 is as made, 2 an octave up and twice as fast.</summary>
    public float Pitch
    {
        get => pitch;
        set => pitch = Within(value, .1f, 10);
    }

    /// <summary>-1 left, 1 right.</summary>
    public float Pan
    {
        get => pan;
        set => pan = Within(value, -1, 1);
    }

    /// <summary>True until its last beat or until it is silenced. What rings on after the last beat isn't waited for.</summary>
    public bool IsPlaying => !hasEnded;

    /// <summary>Nothing is left to be heard.</summary>
    internal bool IsOver => isOver;

    /// <summary>Moves the gain by so much in a second until it is there.</summary>
    public void FadeTo(float gain, float perSecond)
    {
        this.perSecond = Within(perSecond, 0, float.MaxValue);
        this.gain = Within(gain, 0, float.MaxValue);
    }

    /// <summary>Fades and then ends. A voice that is past its last beat rings out undisturbed.</summary>
    public void FadeOut(float perSecond)
    {
        if (hasEnded) return;
        FadeTo(0, perSecond);
        isStopping = true;
    }

    public void Stop() => FadeOut(Quick);

    /// <summary>Adds the next moment of the clip to the output; for the mixer's thread.</summary>
    internal void Mix(Span<float> output, float volume)
    {
        if (isStopping && !hasBegun) End();
        if (isOver || !IsDue(output.Length / 2, out int late)) return;
        if (Clip.Recording is not { } recording)
        {
            waited += output.Length / 2f / Synth.Rate;
            if (waited > Late && !IsMusic && !Loops) End();
            return;
        }
        output = output[(2 * late)..];
        float goalLeft = Math.Min(1, 1 - pan) * volume, goalRight = Math.Min(1, 1 + pan) * volume;
        MoveLevel(recording, output.Length / 2);
        (goalLeft, goalRight) = (goalLeft * level, goalRight * level);
        if (!hasBegun) (hasBegun, left, right) = (true, goalLeft, goalRight);
        Add(recording, output, goalLeft, goalRight);
        if (isStopping && level == 0) End();
    }

    /// <summary>A voice that follows another one begins at the very frame at which that one ends.</summary>
    private bool IsDue(int frames, out int late)
    {
        late = 0;
        if (hasBegun || before == null || before.isOver) return true;
        late = (int)(frames + before.FramesLeft);           // the one before has been mixed up to the end of this moment
        if (late >= frames) return false;
        late = Math.Max(0, late);
        return true;
    }

    private double FramesLeft => Clip.Recording is { } recording && hasBegun ? (recording.End - position) / pitch : double.MaxValue;

    private void MoveLevel(Recording recording, int frames)
    {
        // a round that isn't followed by the next one would break off
        bool breaksOff = Clip.Loops && !Loops && recording.Frames - position < 2 * frames * pitch;
        float goal = breaksOff ? 0 : gain, step = (breaksOff ? Quick : perSecond) * frames / Synth.Rate;
        level = !hasBegun ? goal : level < goal ? Math.Min(goal, level + step) : Math.Max(goal, level - step);
    }

    private void Add(Recording recording, Span<float> output, float goalLeft, float goalRight)
    {
        var data = recording.Data;
        bool loops = Loops;
        int frames = loops ? recording.End : recording.Frames;
        float step = pitch, growLeft = (goalLeft - left) / output.Length * 2, growRight = (goalRight - right) / output.Length * 2;
        for (int i = 0; i < output.Length; i += 2, position += step)
        {
            if (position >= frames)
            {
                if (!loops || frames == 0)
                {
                    End();
                    return;
                }
                position %= frames;
            }
            int at = (int)position, next = at + 1 < frames ? at + 1 : loops ? 0 : at;
            float share = (float)(position - at);
            output[i] += (data[2 * at] + (data[2 * next] - data[2 * at]) * share) * (left += growLeft) / short.MaxValue;
            output[i + 1] += (data[2 * at + 1] + (data[2 * next + 1] - data[2 * at + 1]) * share) * (right += growRight) / short.MaxValue;
        }
        (left, right) = (goalLeft, goalRight);
        if (!loops && position >= recording.End) hasEnded = true;
    }

    private void End() => hasEnded = isOver = true;

    /// <summary>Also turns what is no number into the least value: the sound device's thread must never fail.</summary>
    private static float Within(float value, float least, float most) => float.MinNumber(most, float.MaxNumber(least, value));
}
