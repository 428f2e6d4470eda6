namespace Morvek.Common.Async;

public interface IPoolable
{
    /// <summary>Called before the pool hands out the object, even if it has just been created.</summary>
    void Reinit();

    /// <summary>Called when the object returns to the pool.</summary>
    void CleanUp();
}
