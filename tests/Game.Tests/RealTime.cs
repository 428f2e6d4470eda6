using System.Diagnostics;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

internal static class RealTime
{
    private const double LongestFrame = 0.05;
    private static readonly TimeSpan patience = TimeSpan.FromMinutes(5);

    /// <summary>
    /// For what other threads, disks and servers do. A frame lasts no longer than really passes, so that a slow disk and a busy machine don't use up the game's own patience.
    /// </summary>
    public static void Await(this HeadlessStage stage, Func<bool> condition, string what = "It happens.")
    {
        long start = Stopwatch.GetTimestamp(), last = start;
        while (!condition() && Stopwatch.GetElapsedTime(start) < patience)
        {
            Thread.Sleep(5);
            double passed = Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            stage.Frame(Math.Min(passed, LongestFrame));
        }
        Assert.That(condition(), what);
    }
}
