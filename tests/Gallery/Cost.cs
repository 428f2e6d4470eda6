using System.Diagnostics;

namespace Kelthorn.Gallery;

internal static class Cost
{
    private const string Statistics = "/proc/thread-self/schedstat";

    /// <summary>Milliseconds in which this thread worked, or waited for others of ours. So it matters little what else the machine does.</summary>
    public static double Of(Action act)
    {
        var (start, waited) = (Stopwatch.GetTimestamp(), ReadWait());
        act();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds - (ReadWait() - waited);
    }

    /// <summary>Milliseconds in which this thread could have worked, had the machine not done something else. Only Linux tells.</summary>
    private static double ReadWait() => File.Exists(Statistics) ? long.Parse(File.ReadAllText(Statistics).Split(' ')[1]) / 1e6 : 0;
}
