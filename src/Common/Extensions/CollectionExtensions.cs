namespace Morvek.Common;

public static class CollectionExtensions
{
    public static void Clear<T>(this T[] array) => Array.Clear(array);

    public static void Clear<T>(this T[] array, int index, int length) => Array.Clear(array, index, length);

    public static bool Contains<T>(this T[] array, T item) => array.IndexOf(item) >= 0;

    /// <summary>Returns the first array element equal to the given item, or the type's default value if there is none.</summary>
    public static T? Find<T>(this T[] array, T item) => array.IndexOf(item) is var index and >= 0 ? array[index] : default;

    public static T? Find<T>(this T[] array, Predicate<T> match) => Array.Find(array, match);

    public static TOut[] GetConverted<T, TOut>(this T[] array, Converter<T, TOut> converter) => Array.ConvertAll(array, converter);

    public static T[] GetCopy<T>(this T[] array) => [.. array];

    public static T GetLast<T>(this IReadOnlyList<T> list) => list[^1];

    public static T[] GetSubArray<T>(this IReadOnlyList<T> list, int startIndex) => list.GetSubArray(startIndex, list.Count - startIndex);

    public static T[] GetSubArray<T>(this IReadOnlyList<T> list, int startIndex, int length)
    {
        var part = new T[length];
        for (int i = 0; i < length; i++) part[i] = list[startIndex + i];
        return part;
    }

    /// <summary>Returns the index of the first element that meets the condition, or -1 if there is none.</summary>
    public static int IndexOf<T>(this IReadOnlyList<T> list, Func<T, bool> condition)
    {
        for (int i = 0; i < list.Count; i++)
            if (condition(list[i])) return i;
        return -1;
    }

    public static int IndexOf<T>(this T[] array, T item) => Array.IndexOf(array, item);

    /// <summary>Removes the element at the given index and returns it.</summary>
    public static T PullOut<T>(this IList<T> list, int index)
    {
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }

    /// <summary>
    /// Reverses an array in place. Not an extension method, to avoid confusion with LINQ's <c>array.Reverse()</c>, which leaves the array
    /// unchanged.
    /// </summary>
    public static void Reverse<T>(T[] array) => Array.Reverse(array);

    /// <summary>Reverses part of an array in place.</summary>
    public static void Reverse<T>(T[] array, int index, int length) => Array.Reverse(array, index, length);

    public static void Sort<T>(this T[] array, Comparison<T> comparison) => Array.Sort(array, comparison);

    /// <summary>Replaces <paramref name="main"/> with a new array that also contains the elements of <paramref name="other"/>.</summary>
    public static void Concat<T>(ref T[] main, T[] other) => main = [.. main, .. other];
}
