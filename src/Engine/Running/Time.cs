namespace Kelthorn.Engine;

/// <summary>The times of the current frame, the same for all who ask within it.</summary>
public static class Time
{
    /// <summary>Length of a fixed step in seconds of game time.</summary>
    public const float FixedDelta = 0.02f;

    private static Clock Clock => Stage.Current.Clock;

    /// <summary>Seconds of game time since the stage was set up.</summary>
    public static float Now => (float)Clock.Now;

    /// <summary>Game time since the last frame; within a fixed step <see cref="FixedDelta"/>.</summary>
    public static float Delta => Clock.Delta;

    public static double UnscaledNow => Clock.UnscaledNow;

    public static float UnscaledDelta => Clock.UnscaledDelta;

    public static long Frame => Clock.Frame;

    public static float Scale { get => Clock.Scale; set => Clock.Scale = value; }
}
