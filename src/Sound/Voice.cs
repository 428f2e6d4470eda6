using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// A playing instance of a clip. The game can change the settings at any time, and the mixing thread applies them. Gain and pan change
/// gradually to avoid clicks.
/// </summary>
public sealed class Voice
{
    /// <summary>Gain change per second in the shortest fade, which takes 10 ms from full volume to silence.</summary>
    private const float FastFadeRate = 100;

    /// <summary>
    /// Maximum time to wait for the samples of a sound effect, in seconds. After that, the effect is dropped, because it would no longer
    /// match the action.
    /// </summary>
    private const float MaxEffectDelay = .3f;

    private volatile bool loops, isPaused, isStopping, hasEnded, isFinished;
    private volatile float gain, gainPerSecond = FastFadeRate, pitch = 1, pan;

    // used only by the mixing thread
    private Voice? previous;                                // this voice starts when the previous one ends
    private SoundBuffer? buffer;
    private bool hasBegun;
    private double position;                                // in audio frames
    private float currentGain;                              // moves gradually towards the requested gain
    private float leftGain, rightGain;                      // gain of each channel, including volume and pan
    private float secondsWaited;                            // time spent waiting for the clip's samples

    internal Voice(Clip clip, bool isMusic, Voice? previous = null)
    {
        (Clip, IsMusic, loops, this.previous) = (clip, isMusic, clip.Loops, previous);
        GetBuffer();
    }

    public Clip Clip { get; }
    public bool IsMusic { get; }

    /// <summary>Whether the clip starts again when it ends. The initial value is <see cref="Clip.Loops"/>.</summary>
    public bool Loops
    {
        get => loops;
        set => loops = value;
    }

    /// <summary>Volume relative to the clip's original volume, from 0 to 4. At 0, the voice continues silently.</summary>
    public float Gain
    {
        get => gain;
        set => FadeTo(value, FastFadeRate);
    }

    /// <summary>Playback speed, from 0.1 to 10. At 2, the clip plays twice as fast and an octave higher.</summary>
    public float Pitch
    {
        get => pitch;
        set => pitch = Clamp(value, .1f, 10);
    }

    /// <summary>Stereo position, from -1 (left) to 1 (right).</summary>
    public float Pan
    {
        get => pan;
        set => pan = Clamp(value, -1, 1);
    }

    /// <summary>Whether the voice is paused. Playback resumes from the same position.</summary>
    public bool IsPaused
    {
        get => isPaused;
        set => isPaused = value;
    }

    /// <summary>Whether the clip is still playing or fading out. False after its final beat, even while the last notes ring out.</summary>
    public bool IsPlaying => !hasEnded;

    /// <summary>Whether the voice will produce no more sound, so the mixer can remove it.</summary>
    internal bool IsFinished => isFinished;

    /// <summary>Changes the gain gradually. Has no effect after <see cref="FadeOut"/>.</summary>
    /// <param name="gain">Target gain, from 0 to 4.</param>
    /// <param name="gainPerSecond">Change in gain per second.</param>
    public void FadeTo(float gain, float gainPerSecond)
    {
        if (!isStopping) Fade(gain, gainPerSecond);
    }

    /// <summary>Fades out and then stops the voice. Has no effect after the clip's final beat, so the last notes can ring out.</summary>
    /// <param name="gainPerSecond">Decrease in gain per second.</param>
    public void FadeOut(float gainPerSecond)
    {
        if (hasEnded) return;
        isStopping = true;
        Fade(0, gainPerSecond);
    }

    public void Stop() => FadeOut(FastFadeRate);

    /// <summary>Mixes the clip's next samples into a buffer of interleaved stereo samples. Called on the mixing thread.</summary>
    internal void Mix(Span<float> output, float volume)
    {
        if (isStopping && !hasBegun) End();
        if (isFinished || !IsDue(output.Length / 2, out int startFrame)) return;

        if (GetBuffer() is not { } buffer || !buffer.AdvanceTo((int)position))
        {
            leftGain = rightGain = 0;
            secondsWaited += output.Length / 2f / Synth.SampleRate;
            if (secondsWaited > MaxEffectDelay && !IsMusic && !loops) End();
            return;
        }

        output = output[(2 * startFrame)..];
        float targetLeft = Math.Min(1, 1 - pan) * volume;
        float targetRight = Math.Min(1, 1 + pan) * volume;
        UpdateGain(buffer, output.Length / 2);
        if (isPaused && currentGain == 0 && leftGain == 0 && rightGain == 0 && !isStopping) return;

        targetLeft *= currentGain;
        targetRight *= currentGain;
        if (!hasBegun)
        {
            hasBegun = true;
            previous = null;

            // A looping effect starts in the middle of a wave. It would click without a short fade-in.
            if (IsMusic || !Clip.Loops) (leftGain, rightGain) = (targetLeft, targetRight);
        }

        AddSamples(buffer, output, targetLeft, targetRight);
        if (isStopping && currentGain == 0) End();
    }

    /// <summary>Number of audio frames until the clip's final beat, at the current playback speed.</summary>
    private double FramesLeft => hasBegun && buffer is not null ? (buffer.End - position) / pitch : double.MaxValue;

    /// <summary>
    /// Returns the clip's samples, or null if they aren't ready yet. The first successful call registers this voice as a listener.
    /// </summary>
    private SoundBuffer? GetBuffer()
    {
        if (buffer is null && Clip.Buffer is { } ready)
        {
            buffer = ready;
            buffer.AddListener();
        }
        return buffer;
    }

    private void Fade(float gain, float gainPerSecond)
    {
        this.gainPerSecond = Clamp(gainPerSecond, 0, float.MaxValue);
        this.gain = Clamp(gain, 0, 4);
    }

    /// <summary>
    /// Returns whether the voice has already started or will start within the current output buffer. A queued voice starts exactly when the
    /// previous one ends, or immediately if the previous one was stopped.
    /// </summary>
    /// <param name="frames">Length of the output buffer, in audio frames.</param>
    /// <param name="startFrame">Audio frame within the output buffer at which the voice starts.</param>
    private bool IsDue(int frames, out int startFrame)
    {
        startFrame = 0;
        if (hasBegun || previous == null) return true;
        double start = frames + previous.FramesLeft;        // the previous voice has already been mixed up to the end of this buffer
        if (start < frames) startFrame = Math.Max(0, (int)start);
        return start < frames || previous.isFinished;
    }

    /// <summary>
    /// Moves the current gain towards the requested gain, or towards silence if the voice is paused or a looping clip is about to stop.
    /// </summary>
    private void UpdateGain(SoundBuffer buffer, int frames)
    {
        // A clip designed to loop has no ending of its own, so its last loop must be faded out.
        bool isCutOff = Clip.Loops && !loops && buffer.Frames - position < 2 * frames * pitch;
        bool isSilenced = isCutOff || isPaused;
        float target = isSilenced ? 0 : gain;
        float step = (isSilenced ? FastFadeRate : gainPerSecond) * frames / Synth.SampleRate;

        if (!hasBegun) currentGain = target;
        else if (currentGain < target) currentGain = Math.Min(target, currentGain + step);
        else currentGain = Math.Max(target, currentGain - step);
    }

    /// <summary>Mixes the clip into the output at the current playback speed, ramping each channel's gain linearly to its target.</summary>
    private void AddSamples(SoundBuffer buffer, Span<float> output, float targetLeft, float targetRight)
    {
        bool isLooping = loops;
        int frames = isLooping ? buffer.End : buffer.Frames;
        if (frames == 0)
        {
            End();
            return;
        }
        if (isLooping) position %= frames;

        float step = pitch;
        float leftStep = (targetLeft - leftGain) / output.Length * 2;
        float rightStep = (targetRight - rightGain) / output.Length * 2;
        int first = (int)position;
        Span<short> data = stackalloc short[2 * ((int)(position + step * (output.Length / 2)) - first + 3)];
        buffer.Read(first, data, isLooping);
        for (int i = 0; i < output.Length; i += 2, position += step)
        {
            if (position >= frames && !isLooping)
            {
                position += step * (output.Length - i) / 2; // the next voice calculates its start from this
                End();
                return;
            }

            // linear interpolation between two audio frames
            int at = 2 * ((int)position - first);
            float fraction = (float)(position - (int)position);
            leftGain += leftStep;
            rightGain += rightStep;
            output[i] += (data[at] + (data[at + 2] - data[at]) * fraction) * leftGain / short.MaxValue;
            output[i + 1] += (data[at + 1] + (data[at + 3] - data[at + 1]) * fraction) * rightGain / short.MaxValue;
        }
        (leftGain, rightGain) = (targetLeft, targetRight);
        if (isLooping) position %= frames;                  // looping may be switched off before the next buffer
        else if (position >= buffer.End) hasEnded = true;
    }

    private void End()
    {
        if (!isFinished) buffer?.RemoveListener();
        hasEnded = isFinished = true;
    }

    /// <summary>Clamps a value and replaces NaN with the minimum. NaN could cause an exception that stops all sound.</summary>
    private static float Clamp(float value, float min, float max) => float.MinNumber(max, float.MaxNumber(min, value));
}
