namespace Kelthorn.Ui;

/// <summary>Gives out the highest priority first, and equal ones in the order in which they came.</summary>
internal sealed class ListPriorityQueue<T>
{
    /// <summary>Rising; the last one is next.</summary>
    private readonly List<(T Element, int Priority)> entries = [];

    public bool HasItems => entries.Count > 0;

    public void Enqueue(T element, int priority)
    {
        int place = entries.FindIndex(entry => entry.Priority >= priority);
        entries.Insert(place < 0 ? entries.Count : place, (element, priority));
    }

    public T Dequeue()
    {
        var next = Peek();
        entries.RemoveAt(entries.Count - 1);
        return next;
    }

    public T Peek() => entries[^1].Element;

    public void RemoveAll(Predicate<T> isUnwanted) => entries.RemoveAll(entry => isUnwanted(entry.Element));
}
