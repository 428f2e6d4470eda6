namespace Kelthorn.Tools.Online;

/// <summary>Histogram of message latencies with a resolution of 0.1 ms. Latencies can be added from several threads at once.</summary>
internal sealed class Latencies
{
    private const int StepsPerMs = 10;

    /// <summary>Maximum latency that can be measured, in milliseconds. Higher values are clamped.</summary>
    private const int MaxMs = 10_000;

    /// <summary>Message count for each latency, in steps of 0.1 ms.</summary>
    private readonly int[] counts = new int[(MaxMs * StepsPerMs) + 1];

    /// <summary>Number of messages measured.</summary>
    public int Count => counts.Sum();

    public void Add(TimeSpan time)
    {
        int step = Math.Clamp((int)(time.TotalMilliseconds * StepsPerMs), 0, counts.Length - 1);
        Interlocked.Increment(ref counts[step]);
    }

    public void Clear() => Array.Clear(counts);

    /// <summary>Returns a latency percentile, in milliseconds. Pass 0.5 for the median.</summary>
    public double GetPercentile(double fraction)
    {
        long target = (long)Math.Ceiling(Count * fraction), passed = 0;
        for (int i = 0; i < counts.Length; i++)
        {
            passed += counts[i];
            if (passed >= target) return (i + 1.0) / StepsPerMs;
        }
        return MaxMs;
    }
}
