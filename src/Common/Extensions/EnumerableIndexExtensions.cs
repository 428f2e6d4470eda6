/*
 * Pairs sequence elements with zero-based positions; the callback overload eagerly loops over the
 * lazy one.
 */
namespace Morvek.Common;

public static class EnumerableIndexExtensions
{
    public static void WithIndex<T>(this IEnumerable<T> sequence, Action<T, int> action)
    {
        foreach (var (element, index) in sequence.WithIndex()) action(element, index);
    }

    /// <summary>
    /// Nothing is read until enumeration, and each new enumeration restarts at 0.
    /// </summary>
    public static IEnumerable<(T Element, int Index)> WithIndex<T>(this IEnumerable<T> sequence) => sequence.Select((element, index) => (element, index));
}
