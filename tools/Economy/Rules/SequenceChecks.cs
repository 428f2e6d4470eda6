namespace Kelthorn.Tools.Economy.Rules;

internal static class SequenceChecks
{
    /// <summary>Whether each value is greater than the one before.</summary>
    public static bool Ascends(this IEnumerable<float> values) => values.Zip(values.Skip(1)).All(p => p.First < p.Second);

    /// <summary>Whether the numbers are consecutive and begin with <paramref name="first"/>.</summary>
    public static bool CountsFrom(this IEnumerable<int> values, int first) => values.Select((value, i) => value - i).All(v => v == first);

    /// <summary>Whether both sequences contain the same strings, in any order. Each string must occur equally often in both.</summary>
    public static bool HasSameTextsAs(this IEnumerable<string> values, IEnumerable<string> others) => values.Order().SequenceEqual(others.Order());
}
