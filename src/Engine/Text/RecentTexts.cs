using System.Collections.Concurrent;

namespace Kelthorn.Engine;

/// <summary>What was made from texts, for as long as they are asked for now and then. Keeps at most twice <paramref name="size"/> of them.</summary>
internal sealed class RecentTexts<T>(int size, Func<string, T> make)
{
    private readonly Lock turning = new();
    private ConcurrentDictionary<string, T> young = new(StringComparer.Ordinal), old = new(StringComparer.Ordinal);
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

    /// <summary>What nobody asked for since the last turn is forgotten.</summary>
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
