namespace Morvek.Common;

public static class CollectionDebugExtensions
{
    /// <summary>Formats a dictionary for logging, for example as "{first=1,second=2}".</summary>
    public static string ToDebugString<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> map) =>
        $"{{{string.Join(",", map.Select(entry => $"{entry.Key}={entry.Value}"))}}}";

    /// <summary>Copies all entries of another dictionary into this one, overwriting existing keys.</summary>
    public static void MergeFrom<TKey, TValue>(this IDictionary<TKey, TValue> target, IReadOnlyDictionary<TKey, TValue>? source)
    {
        if (source is null) throw new ArgumentException("Collection is null");
        foreach (var (key, value) in source) target[key] = value;
    }
}
