namespace Morvek.Common.Async;

public interface IPoolable
{
    /// <summary>Called when the object leaves the pool, before it is used.</summary>
    void Reinit();

    /// <summary>Called when the object returns to the pool.</summary>
    void CleanUp();
}
