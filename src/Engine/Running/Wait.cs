namespace Kelthorn.Engine;

/// <summary>An instruction that a <see cref="Routine"/> can yield to wait, for example for a number of seconds or frames.</summary>
/// <remarks>
/// A routine can also yield other values. Null waits for the next frame. An <see cref="System.Collections.IEnumerator"/> runs as part of
/// the routine and stops with it. A <see cref="Routine"/> or a task runs on its own, and the routine waits until it ends.
/// </remarks>
public abstract record Wait
{
    /// <summary>Waits until the current frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new AtEndOfFrame();

    /// <summary>Waits for the given number of seconds of game time, which stops while <see cref="Time.Scale"/> is 0.</summary>
    public static Wait Seconds(float seconds) => new ForSeconds(seconds, IsRealTime: false);

    /// <summary>Waits for the given number of seconds of real time.</summary>
    public static Wait RealSeconds(float seconds) => new ForSeconds(seconds, IsRealTime: true);

    public static Wait Frames(int count) => new ForFrames(count);

    /// <summary>Waits until a condition is true. It is checked once per frame, starting with the next one.</summary>
    public static Wait Until(Func<bool> condition) => new UntilTrue(condition);

    internal sealed record AtEndOfFrame : Wait;
    internal sealed record ForSeconds(float Length, bool IsRealTime) : Wait;
    internal sealed record ForFrames(int Count) : Wait;
    internal sealed record UntilTrue(Func<bool> Condition) : Wait;
}
