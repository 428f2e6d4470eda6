namespace Kelthorn.Engine;

/// <summary>The times of one stage; game code reads them through <see cref="Time"/>.</summary>
public sealed class Clock
{
    /// <summary>A frame that took longer counts as this long in game time, so that a hitch doesn't become a burst of steps.</summary>
    private const double MaxFrameSeconds = 0.1;

    private double frameNow, fixedNow;

    public long Frame { get; private set; }

    /// <summary>Speed of game time; at 0 the game stands still.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Seconds of game time; within a fixed step that step's own time.</summary>
    public double Now => InFixedStep ? fixedNow : frameNow;

    public float Delta { get; private set; }

    /// <summary>Seconds that really passed.</summary>
    public double UnscaledNow { get; private set; }

    public float UnscaledDelta { get; private set; }

    public bool InFixedStep { get; private set; }

    /// <summary>How much of the next fixed step has passed, 0 to 1.</summary>
    internal float PartOfStep => (float)Math.Clamp((frameNow - fixedNow) / Time.FixedDelta, 0, 1);

    private float frameDelta;

    /// <summary>Real time passes without frames.</summary>
    internal void Skip(double seconds) => UnscaledNow += seconds;

    internal void BeginFrame(double seconds)
    {
        Frame++;
        UnscaledDelta = (float)seconds;
        UnscaledNow += seconds;
        frameDelta = Delta = (float)Math.Min(seconds, MaxFrameSeconds) * Scale;
        frameNow += Delta;
    }

    /// <summary>True as long as a fixed step is due; the clock then shows that step's time.</summary>
    internal bool BeginFixedStep()
    {
        InFixedStep = fixedNow + Time.FixedDelta <= frameNow + 1e-9;
        if (InFixedStep) fixedNow += Time.FixedDelta;
        Delta = InFixedStep ? Time.FixedDelta : frameDelta;
        return InFixedStep;
    }
}
