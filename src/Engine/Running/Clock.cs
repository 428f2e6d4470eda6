namespace Kelthorn.Engine;

/// <summary>Keeps track of a stage's game time and real time. Game code reads them through <see cref="Time"/>.</summary>
public sealed class Clock
{
    /// <summary>
    /// Maximum game time that passes in a frame at normal speed, in seconds. Without this limit, a hitch would cause a burst of fixed
    /// steps. Also applies to <see cref="InputNow"/>.
    /// </summary>
    private const double MaxFrameSeconds = 0.1;

    /// <summary>Tolerance for rounding errors when deciding whether a fixed step is due, in seconds.</summary>
    private const double RoundingTolerance = 1e-9;

    /// <summary>Game time at the current frame and at the most recent fixed step, in seconds.</summary>
    private double frameNow, fixedNow;

    private float frameDelta;

    /// <summary>Number of frames that have begun since the stage was created.</summary>
    public long Frame { get; private set; }

    /// <summary>Speed of game time. 1 is normal speed, 0 pauses the game.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Current game time, in seconds. During a fixed step, this is the time of the step.</summary>
    public double Now => InFixedStep ? fixedNow : frameNow;

    /// <summary>Game time since the previous frame, in seconds. During a fixed step, this is the length of the step.</summary>
    public float Delta { get; private set; }

    /// <summary>Real time since the stage was created, in seconds. <see cref="Scale"/> has no effect on it.</summary>
    public double UnscaledNow { get; private set; }

    /// <summary>
    /// Like <see cref="UnscaledNow"/>, but a frame never counts for more than 0.1 s. Use this to recognise double clicks. If the first click
    /// causes a long frame, the second one only arrives after it.
    /// </summary>
    public double InputNow { get; private set; }

    /// <summary>Real time since the previous frame, in seconds.</summary>
    public float UnscaledDelta { get; private set; }

    public bool InFixedStep { get; private set; }

    /// <summary>Progress from the most recent fixed step to the next one, from 0 to 1.</summary>
    internal float StepProgress => (float)Math.Clamp((frameNow - fixedNow) / Time.FixedDelta, 0, 1);

    /// <summary>Advances real time without a frame, for example after the computer was asleep. Game time doesn't change.</summary>
    internal void SkipRealTime(double seconds) => UnscaledNow += seconds;

    internal void BeginFrame(double seconds)
    {
        Frame++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        InputNow += Math.Min(seconds, MaxFrameSeconds);
        frameDelta = Delta = (float)Math.Min(seconds, MaxFrameSeconds) * Scale;
        frameNow += Delta;
    }

    /// <summary>Starts the next fixed step and returns true, or returns false if no step is due.</summary>
    internal bool BeginFixedStep()
    {
        InFixedStep = fixedNow + Time.FixedDelta <= frameNow + RoundingTolerance;
        if (InFixedStep) fixedNow += Time.FixedDelta;
        Delta = InFixedStep ? Time.FixedDelta : frameDelta;
        return InFixedStep;
    }
}
