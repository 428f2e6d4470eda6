namespace Morvek.Common;

/// <summary>Picks random elements from collections. Every element is equally likely.</summary>
public static class RandomPickUtils
{
    /// <summary>Returns a random element, or the default value if the list is empty.</summary>
    public static T? GetRandomElement<T>(this IReadOnlyList<T> list) => list.Count == 0 ? default : list[Rnd.Random(0, list.Count)];

    /// <summary>Returns a random element, or the default value if the set is empty.</summary>
    public static T? GetRandomElement<T>(this IReadOnlySet<T> set) => set.Count == 0 ? default : set.ElementAt(Rnd.Random(0, set.Count));

    /// <summary>Returns up to <paramref name="count"/> random elements, without repeats and in their original order.</summary>
    public static List<T> TakeRandom<T>(this IReadOnlyList<T> list, int count)
    {
        List<T> taken = [];
        float needed = count;
        for (int i = 0; i < list.Count; i++)
        {
            if (Rnd.Value >= needed / (list.Count - i)) continue;
            taken.Add(list[i]);
            needed--;
        }
        return taken;
    }
}
