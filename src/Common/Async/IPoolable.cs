namespace Morvek.Common.Async;

public interface IPoolable
{
    /// <summary>It leaves the pool and is about to be used.</summary>
    void Reinit();

    /// <summary>It goes back to the pool.</summary>
    void CleanUp();
}
