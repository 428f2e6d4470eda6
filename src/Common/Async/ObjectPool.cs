namespace Morvek.Common.Async;

/// <summary>
/// Keeps objects for reuse; the one released last is the first to go out again. It doesn't know what it handed out: release everything once only.
/// </summary>
public class ObjectPool<T>(Func<T> creator) where T : class, IPoolable
{
    private readonly Stack<T> stack = new();

    protected Func<T> Creator { get; set; } = creator;

    /// <summary>Every item was told to <see cref="IPoolable.Reinit"/> when it comes out, new ones too.</summary>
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

    /// <summary>Forgets all items, without touching them.</summary>
    public void Clear() => stack.Clear();

    public void Clear(Action<T> disposer)
    {
        while (stack.TryPop(out var item)) disposer(item);
    }

    private protected virtual bool IsUsable(T item) => true;
}
