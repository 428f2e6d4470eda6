namespace Kelthorn.Engine;

/// <summary>
/// What a routine can yield. Null waits for the next frame; an <see cref="System.Collections.IEnumerator"/> runs inside the routine and ends with it;
/// a <see cref="Routine"/> that was started elsewhere, or a task, is waited for.
/// </summary>
public abstract record Wait
{
    /// <summary>Drawing is over; the next thing is the end of this frame.</summary>
    public static readonly Wait EndOfFrame = new AtEndOfFrame();

    /// <summary>So many seconds of game time; they stand still while the time scale is 0.</summary>
    public static Wait Seconds(float seconds) => new ForSeconds(seconds, Real: false);

    public static Wait RealSeconds(float seconds) => new ForSeconds(seconds, Real: true);

    public static Wait Frames(int count) => new ForFrames(count);

    /// <summary>Asked once a frame, from the next frame on.</summary>
    public static Wait Until(Func<bool> condition) => new UntilTrue(condition);

    internal sealed record AtEndOfFrame : Wait;
    internal sealed record ForSeconds(float Length, bool Real) : Wait;
    internal sealed record ForFrames(int Count) : Wait;
    internal sealed record UntilTrue(Func<bool> Condition) : Wait;
}
