namespace Kelthorn.Engine;

/// <summary>
/// Game time and real time. The values stay the same throughout a frame, except that each fixed step has its own game time.
/// </summary>
public static class Time
{
    /// <summary>Length of a fixed step, in seconds of game time.</summary>
    public const float FixedDelta = 0.02f;

    /// <summary>
    /// Period of <see cref="WrappedNow"/>, in seconds. About 17 hours, and a whole number of cycles for every sine wave whose frequency has up
    /// to four decimals in radians per second.
    /// </summary>
    private const double WrapPeriod = 10_000 * Math.Tau;

    private static Clock Clock => Stage.Current.Clock;

    /// <summary>Game time since the stage was created, in seconds. For endless movements, use <see cref="WrappedNow"/>.</summary>
    public static float Now => (float)Clock.Now;

    /// <summary>
    /// Game time for endless movements, such as flickering flames. Starts over every 17 hours. After days, <see cref="Now"/> advances in
    /// steps that are longer than a frame, because a float can't hold such large values precisely.
    /// </summary>
    public static float WrappedNow => (float)(Clock.Now % WrapPeriod);

    /// <summary>Game time since the previous frame, in seconds. During a fixed step, this is <see cref="FixedDelta"/>.</summary>
    public static float Delta => Clock.Delta;

    /// <summary>Real time since the stage was created, in seconds. <see cref="Scale"/> has no effect on it.</summary>
    public static double UnscaledNow => Clock.UnscaledNow;

    /// <inheritdoc cref="Clock.InputNow"/>
    public static double InputNow => Clock.InputNow;

    /// <summary>Real time since the previous frame, in seconds.</summary>
    public static float UnscaledDelta => Clock.UnscaledDelta;

    /// <summary>Number of frames that have begun since the stage was created.</summary>
    public static long Frame => Clock.Frame;

    /// <summary>Speed of game time. 1 is normal speed, 0 pauses the game.</summary>
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
}
