namespace Kelthorn.App;

/// <summary>A system that the <see cref="SystemInitializationWatcher"/> waits for.</summary>
public sealed class WatchedSystem(IInitializableSystem system)
{
    public IInitializableSystem System => system;

    public bool IsReady { get; private set; }

    /// <summary>Raised once, when the system becomes ready.</summary>
    public event Action<WatchedSystem>? Ready;

    /// <summary>Updates <see cref="IsReady"/>. Called every frame.</summary>
    public void Check()
    {
        if (IsReady || !system.IsInitialized) return;
        IsReady = true;
        Ready?.Invoke(this);
    }
}
