using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// A clip that is being played. The game can change the settings at any time, and the mixing thread applies them. Gain and pan change
/// gradually to avoid clicks.
/// </summary>
public sealed class Voice
{
    /// <summary>Change in gain per second for the shortest fade, which takes 10 ms from full volume to silence.</summary>
    private const float Quick = 100;

    /// <summary>Longest delay, in seconds, for an effect that isn't ready in time. Any later, it would no longer match the action.</summary>
    private const float Late = .3f;

    private volatile bool loops, isHeld, isStopping, hasEnded, isOver;
    private volatile float gain, perSecond = Quick, pitch = 1, pan;

    // used only by the mixing thread
    private Voice? before;                                  // this voice starts when that one ends
    private SoundBuffer? recording;
    private bool hasBegun;
    private double position;                                // in audio frames
    private float level;                                    // current gain, which moves gradually towards the requested one
    private float left, right;                              // gain of each channel, including volume and pan
    private float waited;                                   // time spent waiting for the clip to be ready, in seconds

    internal Voice(Clip clip, bool isMusic, Voice? before = null)
    {
        (Clip, IsMusic, loops, this.before) = (clip, isMusic, clip.Loops, before);
        Listen();
    }

    public Clip Clip { get; }
    public bool IsMusic { get; }

    /// <summary>Whether the clip starts again when it ends. The initial value is <see cref="Clip.Loops"/>.</summary>
    public bool Loops
    {
        get => loops;
        set => loops = value;
    }

    /// <summary>Volume, from 0 to 4; 1 is the clip's own volume. A silent voice keeps playing.</summary>
    public float Gain
    {
        get => gain;
        set => FadeTo(value, Quick);
    }

    /// <summary>Playback speed, from 0.1 to 10. At 2, the clip plays twice as fast and an octave higher.</summary>
    public float Pitch
    {
        get => pitch;
        set => pitch = Within(value, .1f, 10);
    }

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan
    {
        get => pan;
        set => pan = Within(value, -1, 1);
    }

    /// <summary>Whether the voice is paused. It later continues from the same position.</summary>
    public bool IsHeld
    {
        get => isHeld;
        set => isHeld = value;
    }

    /// <summary>
    /// Whether the clip is still playing, or fading out. False after its last beat, even if its final notes are still ringing out.
    /// </summary>
    public bool IsPlaying => !hasEnded;

    /// <summary>Whether the voice has become silent for good, so that the mixer can remove it.</summary>
    internal bool IsOver => isOver;

    /// <summary>Changes the gain gradually. Has no effect after <see cref="FadeOut"/>.</summary>
    /// <param name="gain">Gain to reach, from 0 to 4.</param>
    /// <param name="perSecond">Change in gain per second.</param>
    public void FadeTo(float gain, float perSecond)
    {
        if (!isStopping) Fade(gain, perSecond);
    }

    /// <summary>
    /// Fades to silence and ends the voice. Has no effect after the clip's last beat, so that its final notes can ring out.
    /// </summary>
    /// <param name="perSecond">Decrease in gain per second.</param>
    public void FadeOut(float perSecond)
    {
        if (hasEnded) return;
        isStopping = true;
        Fade(0, perSecond);
    }

    public void Stop() => FadeOut(Quick);

    /// <summary>Adds the next slice of the clip to the output. Called on the mixing thread.</summary>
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
        float goalLeft = Math.Min(1, 1 - pan) * volume;
        float goalRight = Math.Min(1, 1 + pan) * volume;
        MoveLevel(recording, output.Length / 2);
        if (isHeld && level == 0 && left == 0 && right == 0 && !isStopping) return;

        goalLeft *= level;
        goalRight *= level;
        if (!hasBegun)
        {
            hasBegun = true;
            before = null;

            // A looping effect starts in the middle of a wave. It would click without a short fade-in.
            if (IsMusic || !Clip.Loops) (left, right) = (goalLeft, goalRight);
        }

        Add(recording, output, goalLeft, goalRight);
        if (isStopping && level == 0) End();
    }

    /// <summary>Audio frames until the clip's last beat, at the current playback speed.</summary>
    private double FramesLeft => hasBegun && recording is not null ? (recording.End - position) / pitch : double.MaxValue;

    /// <summary>
    /// Returns the samples of the clip and keeps them in memory while this voice plays. Returns null if the clip isn't ready.
    /// </summary>
    private SoundBuffer? Listen()
    {
        if (recording is null && Clip.Recording is { } ready)
        {
            recording = ready;
            recording.AddListener();
        }
        return recording;
    }

    private void Fade(float gain, float perSecond)
    {
        this.perSecond = Within(perSecond, 0, float.MaxValue);
        this.gain = Within(gain, 0, 4);
    }

    /// <summary>
    /// Whether the voice has already started or starts in this slice. A voice that is queued after another one starts exactly when that one
    /// ends, or immediately if it was stopped.
    /// </summary>
    /// <param name="frames">Length of the slice in audio frames.</param>
    /// <param name="late">Audio frame of the slice at which the voice starts.</param>
    private bool IsDue(int frames, out int late)
    {
        late = 0;
        if (hasBegun || before == null) return true;
        double start = frames + before.FramesLeft;          // the other voice has already been mixed up to the end of this slice
        if (start < frames) late = Math.Max(0, (int)start);
        return start < frames || before.isOver;
    }

    /// <summary>
    /// Moves the current gain towards the requested gain, or towards silence if the voice is paused or about to be cut off.
    /// </summary>
    private void MoveLevel(SoundBuffer recording, int frames)
    {
        // A clip that is made to loop has no ending of its own, so its last loop must be faded out.
        bool breaksOff = Clip.Loops && !loops && recording.Frames - position < 2 * frames * pitch;
        bool isSilenced = breaksOff || isHeld;
        float target = isSilenced ? 0 : gain;
        float step = (isSilenced ? Quick : perSecond) * frames / Synth.Rate;

        if (!hasBegun) level = target;
        else if (level < target) level = Math.Min(target, level + step);
        else level = Math.Max(target, level - step);
    }

    /// <summary>Adds the clip to the output at the current speed, and changes the gain of each channel evenly to its new value.</summary>
    private void Add(SoundBuffer recording, Span<float> output, float goalLeft, float goalRight)
    {
        bool isLooping = loops;
        int frames = isLooping ? recording.End : recording.Frames;
        if (frames == 0)
        {
            End();
            return;
        }
        if (isLooping) position %= frames;

        float step = pitch;
        float leftStep = (goalLeft - left) / output.Length * 2;
        float rightStep = (goalRight - right) / output.Length * 2;
        int first = (int)position;
        Span<short> data = stackalloc short[2 * ((int)(position + step * (output.Length / 2)) - first + 3)];
        recording.Read(first, data, isLooping);
        for (int i = 0; i < output.Length; i += 2, position += step)
        {
            if (position >= frames && !isLooping)
            {
                position += step * (output.Length - i) / 2; // the voice after this one calculates its start from here
                End();
                return;
            }

            // linear interpolation between two audio frames
            int at = 2 * ((int)position - first);
            float fraction = (float)(position - (int)position);
            left += leftStep;
            right += rightStep;
            output[i] += (data[at] + (data[at + 2] - data[at]) * fraction) * left / short.MaxValue;
            output[i + 1] += (data[at + 1] + (data[at + 3] - data[at + 1]) * fraction) * right / short.MaxValue;
        }
        (left, right) = (goalLeft, goalRight);
        if (isLooping) position %= frames;                  // looping may be switched off before the next slice
        else if (position >= recording.End) hasEnded = true;
    }

    private void End()
    {
        if (!isOver) recording?.RemoveListener();
        hasEnded = isOver = true;
    }

    /// <summary>Clamps a value. NaN becomes the minimum, because an exception would end all sound.</summary>
    private static float Within(float value, float least, float most) => float.MinNumber(most, float.MaxNumber(least, value));
}
