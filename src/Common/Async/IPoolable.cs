namespace Morvek.Common.Async;

public interface IPoolable
{
    /// <summary>Called each time the pool is about to hand out the object, including the first time.</summary>
    void Reinit();

    /// <summary>Called when the object returns to the pool.</summary>
    void CleanUp();
}
