namespace Morvek.Common.Pool;

public interface IPoolable : Async.IPoolable
{
    /// <summary>False once the engine has destroyed it, for instance with its scene.</summary>
    bool IsExist();
}
