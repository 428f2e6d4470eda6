namespace Morvek.Common.Async;

/// <summary>
/// Pool of reusable objects. The most recently released object is reused first. Don't release an object twice: the pool doesn't check for
/// duplicates.
/// </summary>
public class ObjectPool<T>(Func<T> creator) where T : class, IPoolable
{
    private readonly Stack<T> stack = new();

    protected Func<T> Creator { get; set; } = creator;

    /// <summary>Returns a pooled object, or a new one if the pool is empty. Calls <see cref="IPoolable.Reinit"/> in both cases.</summary>
    public T Get()
    {
        T? item = null;
        while (item is null && stack.TryPop(out var idle))
            if (IsUsable(idle)) item = idle;
        item ??= Creator();
        item.Reinit();
        return item;
    }

    public void Release(T item)
    {
        item.CleanUp();
        stack.Push(item);
    }

    public void Precreate(int preCount)
    {
        for (int i = 0; i < preCount; i++) Release(Creator());
    }

    /// <summary>Removes all objects from the pool without destroying them.</summary>
    public void Clear() => stack.Clear();

    public void Clear(Action<T> disposer)
    {
        while (stack.TryPop(out var item)) disposer(item);
    }

    private protected virtual bool IsUsable(T item) => true;
}
