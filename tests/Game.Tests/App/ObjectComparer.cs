using System.Collections;

namespace Kelthorn.Tests.App;

/// <summary>Compares objects by their serialised fields, including all nested objects.</summary>
internal static class ObjectComparer
{
    /// <summary>
    /// Returns the path to the first difference between two objects, followed by both values, or null if the objects are equal. The result
    /// starts with <paramref name="path"/>.
    /// </summary>
    public static string? FindDifference(object? a, object? b, string path)
    {
        if (a is null && b is null) return null;
        if (a is null || b is null || a.GetType() != b.GetType()) return $"{path}: {a ?? "null"} / {b ?? "null"}";
        if (a is string || a.GetType().IsPrimitive || a.GetType().IsEnum || a is DateTime or TimeSpan)
            return a.Equals(b) ? null : $"{path}: {a} / {b}";
        if (a is IDictionary entries)
        {
            var others = (IDictionary)b;
            if (entries.Count != others.Count) return $"{path}: {entries.Count} / {others.Count} entries";
            return entries.Keys.Cast<object>()
                .Select(key => FindDifference(entries[key], others[key], $"{path}[{key}]"))
                .FirstOrDefault(found => found is not null);
        }

        if (a is IEnumerable items)
        {
            object?[] left = [.. items.Cast<object?>()], right = [.. ((IEnumerable)b).Cast<object?>()];
            if (left.Length != right.Length) return $"{path}: {left.Length} / {right.Length} items";
            return left.Select((item, i) => FindDifference(item, right[i], $"{path}[{i}]")).FirstOrDefault(found => found is not null);
        }

        return TestObjectFactory.GetStoredFields(a.GetType())
            .Select(field => FindDifference(field.GetValue(a), field.GetValue(b), $"{path}.{field.Name}"))
            .FirstOrDefault(found => found is not null);
    }
}
