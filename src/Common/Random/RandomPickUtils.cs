namespace Morvek.Common;

/// <summary>Picks in which every element is equally likely. Nothing to pick from gives the default value.</summary>
public static class RandomPickUtils
{
    public static T? GetRandomElement<T>(this IReadOnlyList<T> list) => list.Count == 0 ? default : list[Rnd.Random(0, list.Count)];

    public static T? GetRandomElement<T>(this IReadOnlySet<T> set) => set.Count == 0 ? default : set.ElementAt(Rnd.Random(0, set.Count));

    /// <summary>So many elements of the list, none twice, in the list's order; all if it has no more.</summary>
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
