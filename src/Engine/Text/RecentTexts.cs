using System.Collections.Concurrent;

namespace Kelthorn.Engine;

/// <summary>A thread-safe cache of values computed from strings. Values that haven't been used recently are evicted.</summary>
/// <param name="capacity">Number of recently used values to keep. Up to twice as many can be in memory.</param>
/// <param name="create">Computes the value for a string.</param>
internal sealed class RecentTexts<T>(int capacity, Func<string, T> create)
{
    private readonly Lock discardLock = new();
    private ConcurrentDictionary<string, T> recentValues = new(StringComparer.Ordinal);
    private ConcurrentDictionary<string, T> olderValues = new(StringComparer.Ordinal);
    private int recentCount;

    public T Get(ReadOnlySpan<char> text)
    {
        var current = recentValues;
        if (current.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out var value)) return value;
        if (!olderValues.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out string? key, out value))
        {
            key = text.ToString();
            value = create(key);
        }
        if (current.TryAdd(key, value) && Interlocked.Increment(ref recentCount) > capacity) DiscardUnused();
        return value;
    }

    /// <summary>Evicts all values that haven't been used since the previous eviction.</summary>
    private void DiscardUnused()
    {
        lock (discardLock)
        {
            if (recentCount <= capacity) return;
            (olderValues, recentValues) = (recentValues, new(StringComparer.Ordinal));
            recentCount = 0;
        }
    }
}
