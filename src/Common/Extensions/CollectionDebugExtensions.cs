namespace Morvek.Common;

public static class CollectionDebugExtensions
{
    /// <summary>For the log: {key=value,key=value}.</summary>
    public static string ToDebugString<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> map) => $"{{{string.Join(",", map.Select(entry => $"{entry.Key}={entry.Value}"))}}}";

    /// <summary>Writes every entry of another map into this one.</summary>
    public static void MergeFrom<TKey, TValue>(this IDictionary<TKey, TValue> target, IReadOnlyDictionary<TKey, TValue>? source)
    {
        if (source is null) throw new ArgumentException("Collection is null");
        foreach (var (key, value) in source) target[key] = value;
    }
}
