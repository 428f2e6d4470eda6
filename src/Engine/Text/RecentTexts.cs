using System.Collections.Concurrent;

namespace Kelthorn.Engine;

/// <summary>A thread-safe cache of values that are calculated from texts. Values that haven't been used recently are discarded.</summary>
/// <param name="size">Number of recently used values to keep. Up to twice as many can be in memory.</param>
/// <param name="make">Calculates the value for a text.</param>
internal sealed class RecentTexts<T>(int size, Func<string, T> make)
{
    private readonly Lock turning = new();
    private ConcurrentDictionary<string, T> young = new(StringComparer.Ordinal);
    private ConcurrentDictionary<string, T> old = new(StringComparer.Ordinal);
    private int count;

    public T Get(ReadOnlySpan<char> text)
    {
        var current = young;
        if (current.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out var value)) return value;
        if (!old.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out string? key, out value))
        {
            key = text.ToString();
            value = make(key);
        }
        if (current.TryAdd(key, value) && Interlocked.Increment(ref count) > size) Turn();
        return value;
    }

    /// <summary>Discards all values that haven't been used since the last call.</summary>
    private void Turn()
    {
        lock (turning)
        {
            if (count <= size) return;
            (old, young) = (young, new(StringComparer.Ordinal));
            count = 0;
        }
    }
}
