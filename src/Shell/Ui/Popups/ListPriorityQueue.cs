namespace Kelthorn.Ui;

/// <summary>
/// A queue that returns the element with the highest priority first. Elements of equal priority are returned in the order they were added.
/// </summary>
internal sealed class ListPriorityQueue<T>
{
    /// <summary>Entries in ascending order of priority. The last one is returned next.</summary>
    private readonly List<(T Element, int Priority)> entries = [];

    public bool HasItems => entries.Count > 0;

    public void Enqueue(T element, int priority)
    {
        int index = entries.FindIndex(entry => entry.Priority >= priority);
        entries.Insert(index < 0 ? entries.Count : index, (element, priority));
    }

    public T Dequeue()
    {
        var next = Peek();
        entries.RemoveAt(entries.Count - 1);
        return next;
    }

    public T Peek() => entries[^1].Element;

    public void RemoveAll(Predicate<T> match) => entries.RemoveAll(entry => match(entry.Element));
}
