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

    private volatile bool loops, isHeld, isStopping, hasEnded, isOver;
    private volatile float gain, perSecond = Quick, pitch = 1, pan;

    // used by the mixer's thread only
    private Voice? before;
    private SoundBuffer? recording;
    private bool hasBegun;
    private double position;                                // in frames of the recording
    private float level, left, right, waited;

    internal Voice(Clip clip, bool isMusic, Voice? before = null)
    {
        (Clip, IsMusic, loops, this.before) = (clip, isMusic, clip.Loops, before);
        Listen();
    }

    public Clip Clip { get; }
    public bool IsMusic { get; }

    /// <summary>Whether it begins again at its end. At first this is as the clip was made.</summary>
    public bool Loops
    {
        get => loops;
        set => loops = value;
    }

    /// <summary>1 is as made, 4 the most. A voice at 0 plays on silently.</summary>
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

    /// <summary>Silent, and when it is let go it goes on where it was.</summary>
    public bool IsHeld
    {
        get => isHeld;
        set => isHeld = value;
    }

    /// <summary>True until its last beat or until it is silenced. What rings on after the last beat isn't waited for.</summary>
    public bool IsPlaying => !hasEnded;

    /// <summary>Nothing is left to be heard.</summary>
    internal bool IsOver => isOver;

    /// <summary>Moves the gain by so much in a second until it is there. A voice that fades out stays at that.</summary>
    public void FadeTo(float gain, float perSecond)
    {
        if (!isStopping) Fade(gain, perSecond);
    }

    /// <summary>Fades and then ends. A voice that is past its last beat rings out undisturbed.</summary>
    public void FadeOut(float perSecond)
    {
        if (hasEnded) return;
        isStopping = true;
        Fade(0, perSecond);
    }

    public void Stop() => FadeOut(Quick);

    /// <summary>Adds the next moment of the clip to the output; for the mixer's thread.</summary>
    internal void Mix(Span<float> output, float volume)
    {
        if (isStopping && !hasBegun) End();
        if (isOver || !IsDue(output.Length / 2, out int late)) return;
        if (Listen() is not { } recording || !recording.Reach((int)position))
        {
            left = right = 0;
            waited += output.Length / 2f / Synth.Rate;
            if (waited > Late && !IsMusic && !loops) End();
            return;
        }
        output = output[(2 * late)..];
        float goalLeft = Math.Min(1, 1 - pan) * volume, goalRight = Math.Min(1, 1 + pan) * volume;
        MoveLevel(recording, output.Length / 2);
        if (isHeld && level == 0 && left == 0 && right == 0 && !isStopping) return;
        (goalLeft, goalRight) = (goalLeft * level, goalRight * level);
        if (!hasBegun)
        {
            (hasBegun, before) = (true, null);
            if (IsMusic || !Clip.Loops) (left, right) = (goalLeft, goalRight);      // an effect that goes round begins in mid-wave, and would click
        }
        Add(recording, output, goalLeft, goalRight);
        if (isStopping && level == 0) End();
    }

    private double FramesLeft => hasBegun && recording is not null ? (recording.End - position) / pitch : double.MaxValue;

    /// <summary>Nothing as long as the clip isn't ready.</summary>
    private SoundBuffer? Listen()
    {
        if (recording is null && Clip.Recording is { } ready) (recording = ready).AddListener();
        return recording;
    }

    private void Fade(float gain, float perSecond)
    {
        this.perSecond = Within(perSecond, 0, float.MaxValue);
        this.gain = Within(gain, 0, 4);
    }

    /// <summary>A voice that follows another one begins at the very frame at which that one ends, or at once if it was stopped.</summary>
    private bool IsDue(int frames, out int late)
    {
        late = 0;
        if (hasBegun || before == null) return true;
        double start = frames + before.FramesLeft;          // the one before has been mixed up to the end of this moment
        if (start < frames) late = Math.Max(0, (int)start);
        return start < frames || before.isOver;
    }

    private void MoveLevel(SoundBuffer recording, int frames)
    {
        // a round that isn't followed by the next one would break off
        bool breaksOff = Clip.Loops && !loops && recording.Frames - position < 2 * frames * pitch;
        bool breaks = breaksOff || isHeld;
        float goal = breaks ? 0 : gain, step = (breaks ? Quick : perSecond) * frames / Synth.Rate;
        level = !hasBegun ? goal : level < goal ? Math.Min(goal, level + step) : Math.Max(goal, level - step);
    }

    private void Add(SoundBuffer recording, Span<float> output, float goalLeft, float goalRight)
    {
        bool round = loops;
        int frames = round ? recording.End : recording.Frames;
        if (frames == 0)
        {
            End();
            return;
        }
        if (round) position %= frames;
        float step = pitch, growLeft = (goalLeft - left) / output.Length * 2, growRight = (goalRight - right) / output.Length * 2;
        int first = (int)position;
        Span<short> data = stackalloc short[2 * ((int)(position + step * (output.Length / 2)) - first + 3)];
        recording.Read(first, data, round);
        for (int i = 0; i < output.Length; i += 2, position += step)
        {
            if (position >= frames && !round)
            {
                position += step * (output.Length - i) / 2; // whoever follows counts from here
                End();
                return;
            }
            int at = 2 * ((int)position - first);
            float share = (float)(position - (int)position);
            left += growLeft;
            right += growRight;
            output[i] += (data[at] + (data[at + 2] - data[at]) * share) * left / short.MaxValue;
            output[i + 1] += (data[at + 1] + (data[at + 3] - data[at + 1]) * share) * right / short.MaxValue;
        }
        (left, right) = (goalLeft, goalRight);
        if (round) position %= frames;                      // the next moment may be the first that doesn't go round
        else if (position >= recording.End) hasEnded = true;
    }

    private void End()
    {
        if (!isOver) recording?.RemoveListener();
        hasEnded = isOver = true;
    }

    /// <summary>Also turns what is no number into the least value: the sound device's thread must never fail.</summary>
    private static float Within(float value, float least, float most) => float.MinNumber(most, float.MaxNumber(least, value));
}
