namespace Kelthorn.App;

public sealed class WatchedSystem(IInitializableSystem system)
{
    public IInitializableSystem System => system;

    public bool IsReady { get; private set; }

    /// <summary>Raised once.</summary>
    public event Action<WatchedSystem>? Ready;

    public void Check()
    {
        if (IsReady || !system.IsInitialized) return;
        IsReady = true;
        Ready?.Invoke(this);
    }
}
