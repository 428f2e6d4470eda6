namespace Morvek.Common;

/// <summary>Picks random enum values.</summary>
public static class EnumRandomizer
{
    /// <summary>Returns all values of an enum in ascending order, except that negative values come last.</summary>
    public static T[] GetValues<T>() where T : struct, Enum => Enum.GetValues<T>();

    /// <summary>Returns a random enum value.</summary>
    /// <param name="excluded">Values that are never returned. At least one other value must remain.</param>
    public static T RandomEnumValue<T>(params ReadOnlySpan<T> excluded) where T : struct, Enum
    {
        List<T> candidates = [];
        foreach (var value in GetValues<T>())
            if (!excluded.Contains(value)) candidates.Add(value);
        return candidates[Rnd.Random(0, candidates.Count)];
    }

    /// <summary>
    /// Returns a random enum value. The higher a value's weight, the more likely it is. The first value is slightly more likely than it
    /// should be, as if its weight were one higher.
    /// </summary>
    public static T RandomEnumValueByWeight<T>(this IReadOnlyDictionary<T, int> weights) where T : struct, Enum
    {
        int draw = Rnd.Random(0, weights.Values.Sum() + 1);
        int sum = 0;
        foreach (var (value, weight) in weights)
        {
            sum += weight;
            if (sum >= draw) return value;
        }
        throw new ArgumentException($"Method RandomEnumValueByWeight can't get random value from type {typeof(T).FullName}");
    }
}

public static class EnumNameList
{
    /// <summary>Returns the names of all values of an enum, in the order of <see cref="EnumRandomizer.GetValues"/>.</summary>
    public static string[] GetNames<T>() where T : struct, Enum => Enum.GetNames<T>();
}
