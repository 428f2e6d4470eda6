namespace Kelthorn.Tools.Economy.Rules;

internal static class Series
{
    public static bool Ascends(this IEnumerable<float> values) => values.Zip(values.Skip(1)).All(p => p.First < p.Second);

    /// <summary>Whether the numbers are first, first + 1 and so on.</summary>
    public static bool CountsFrom(this IEnumerable<int> values, int first) => values.Select((value, i) => value - i).All(v => v == first);

    /// <summary>Whether both hold the same, in any order, and nothing twice.</summary>
    public static bool IsSetOf(this IEnumerable<string> values, IEnumerable<string> others) => values.Order().SequenceEqual(others.Order());
}
