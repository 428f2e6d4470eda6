using System.Diagnostics;

namespace Kelthorn.Gallery;

/// <summary>Measures how long actions take, excluding delays caused by other programs.</summary>
internal static class ActionTimer
{
    /// <summary>Linux file with scheduler statistics for the current thread.</summary>
    private const string StatisticsPath = "/proc/thread-self/schedstat";

    /// <summary>
    /// Runs an action and returns how long it took, in milliseconds. On Linux, time spent waiting for a free CPU core doesn't count.
    /// </summary>
    public static double Measure(Action action)
    {
        long start = Stopwatch.GetTimestamp();
        double waitTimeBefore = GetWaitTime();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds - (GetWaitTime() - waitTimeBefore);
    }

    /// <summary>
    /// Returns how long the current thread has waited for a free CPU core since it started, in milliseconds. Always 0 on operating systems
    /// other than Linux.
    /// </summary>
    private static double GetWaitTime() => File.Exists(StatisticsPath) ? long.Parse(File.ReadAllText(StatisticsPath).Split(' ')[1]) / 1e6 : 0;
}
