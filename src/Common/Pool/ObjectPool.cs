namespace Morvek.Common.Pool;

/// <summary>Pool for objects that the engine may destroy while they are pooled. Destroyed objects are never handed out.</summary>
public sealed class ObjectPool<T>(Func<T> creator) : Async.ObjectPool<T>(Checked(creator)) where T : class, IPoolable
{
    public void ChangeCreator(Func<T> creator) => Creator = Checked(creator);

    private protected override bool IsUsable(T item) => item.IsExist();

    private static Func<T> Checked(Func<T> creator)
    {
        ArgumentNullException.ThrowIfNull(creator);
        return creator;
    }
}
