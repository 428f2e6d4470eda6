namespace Morvek.Common;

/// <summary>Picks among the values of an enumeration.</summary>
public static class EnumRandomizer
{
    /// <summary>In ascending order, negative ones last.</summary>
    public static T[] GetValues<T>() where T : struct, Enum => Enum.GetValues<T>();

    /// <param name="excluded">Never picked; one value at least has to remain.</param>
    public static T RandomEnumValue<T>(params ReadOnlySpan<T> excluded) where T : struct, Enum
    {
        List<T> kept = [];
        foreach (var value in GetValues<T>())
            if (!excluded.Contains(value)) kept.Add(value);
        return kept[Rnd.Random(0, kept.Count)];
    }

    /// <summary>The higher its weight, the likelier a value. The first of the map has one chance more than its weight says.</summary>
    public static T RandomEnumValueByWeight<T>(this IReadOnlyDictionary<T, int> weights) where T : struct, Enum
    {
        int draw = Rnd.Random(0, weights.Values.Sum() + 1), sum = 0;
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
    /// <summary>In the order of <see cref="EnumRandomizer.GetValues"/>.</summary>
    public static string[] GetNames<T>() where T : struct, Enum => Enum.GetNames<T>();
}
