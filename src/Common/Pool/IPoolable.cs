namespace Morvek.Common.Pool;

public interface IPoolable : Async.IPoolable
{
    /// <summary>Returns false once the engine has destroyed the object, for example together with its scene.</summary>
    bool IsExist();
}
