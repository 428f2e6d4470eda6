using System.Diagnostics;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

internal static class RealTime
{
    /// <summary>Maximum duration of a frame, in seconds of game time.</summary>
    private const double MaxFrameDuration = 0.05;

    /// <summary>How long to wait for a condition before the test fails.</summary>
    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(5);

    /// <summary>
    /// Runs frames until a condition is met. Use this to wait for other threads, disks and servers. Game time never passes faster than real
    /// time, so that a slow machine doesn't trigger the game's own timeouts.
    /// </summary>
    /// <param name="stage">The stage whose frames to run.</param>
    /// <param name="condition">Checked before every frame.</param>
    /// <param name="expectation">Describes the condition. Shown if it isn't met in time.</param>
    public static void Await(this HeadlessStage stage, Func<bool> condition, string expectation = "the condition is met in time")
    {
        long start = Stopwatch.GetTimestamp(), last = start;
        while (!condition() && Stopwatch.GetElapsedTime(start) < timeout)
        {
            Thread.Sleep(5);
            double elapsed = Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            stage.Frame(Math.Min(elapsed, MaxFrameDuration));
        }
        Assert.That(condition(), expectation);
    }
}
