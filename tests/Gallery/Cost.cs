using System.Diagnostics;

namespace Kelthorn.Gallery;

/// <summary>Measures how long actions take, without the delays that other programs cause.</summary>
internal static class Cost
{
    /// <summary>Linux file with scheduler statistics for the current thread.</summary>
    private const string Statistics = "/proc/thread-self/schedstat";

    /// <summary>
    /// Runs an action and returns how long it took, in milliseconds. On Linux, the time that the thread waited for a free processor core
    /// doesn't count.
    /// </summary>
    public static double Of(Action act)
    {
        long start = Stopwatch.GetTimestamp();
        double waited = ReadWait();
        act();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds - (ReadWait() - waited);
    }

    /// <summary>
    /// Returns how long the current thread has waited for a free processor core since it started, in milliseconds. Always 0 if the
    /// operating system isn't Linux.
    /// </summary>
    private static double ReadWait() => File.Exists(Statistics) ? long.Parse(File.ReadAllText(Statistics).Split(' ')[1]) / 1e6 : 0;
}
