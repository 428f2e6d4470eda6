namespace Kelthorn.Engine;

/// <summary>
/// Game time and real time. The values stay the same throughout a frame, except that each fixed step has its own game time.
/// </summary>
public static class Time
{
    /// <summary>Length of a fixed step, in seconds of game time.</summary>
    public const float FixedDelta = 0.02f;

    private static Clock Clock => Stage.Current.Clock;

    /// <summary>Game time since the stage was created, in seconds.</summary>
    public static float Now => (float)Clock.Now;

    /// <summary>Game time since the previous frame, in seconds. During a fixed step, this is <see cref="FixedDelta"/>.</summary>
    public static float Delta => Clock.Delta;

    /// <summary>Real time since the stage was created, in seconds. <see cref="Scale"/> has no effect on it.</summary>
    public static double UnscaledNow => Clock.UnscaledNow;

    /// <summary>Real time since the previous frame, in seconds.</summary>
    public static float UnscaledDelta => Clock.UnscaledDelta;

    /// <summary>Number of frames that have begun since the stage was created.</summary>
    public static long Frame => Clock.Frame;

    /// <summary>Speed of game time. 1 is normal speed, 0 pauses the game.</summary>
    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
}
