namespace Kelthorn.Tools.Online;

/// <summary>How long messages were on their way, in steps of a tenth of a millisecond.</summary>
internal sealed class Latencies
{
    private const int StepsInMs = 10, MaxMs = 10_000;

    private readonly int[] counts = new int[(MaxMs * StepsInMs) + 1];

    public int Count => counts.Sum();

    public void Add(TimeSpan time) => Interlocked.Increment(ref counts[Math.Clamp((int)(time.TotalMilliseconds * StepsInMs), 0, counts.Length - 1)]);

    public void Clear() => Array.Clear(counts);

    /// <summary>Milliseconds within which this part of all arrived.</summary>
    public double Within(double part)
    {
        long wanted = (long)Math.Ceiling(Count * part), passed = 0;
        for (int i = 0; i < counts.Length; i++)
            if ((passed += counts[i]) >= wanted) return (i + 1.0) / StepsInMs;
        return MaxMs;
    }
}
