namespace Kelthorn.App;

/// <summary>A start-up system that the <see cref="SystemInitializationWatcher"/> is waiting for.</summary>
public sealed class WatchedSystem(IInitializableSystem system)
{
    public IInitializableSystem System => system;

    public bool IsReady { get; private set; }

    /// <summary>Raised once, when the system becomes ready.</summary>
    public event Action<WatchedSystem>? Ready;

    /// <summary>Checks whether the system has become ready. Called every frame.</summary>
    public void Check()
    {
        if (IsReady || !system.IsInitialized) return;
        IsReady = true;
        Ready?.Invoke(this);
    }
}
