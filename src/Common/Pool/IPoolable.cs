namespace Morvek.Common.Pool;

public interface IPoolable : Async.IPoolable
{
    /// <summary>Whether the object still exists. False once the engine has destroyed it, for example together with its scene.</summary>
    bool IsExist();
}
