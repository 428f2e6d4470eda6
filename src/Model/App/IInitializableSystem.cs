namespace Kelthorn.App;

/// <summary>A system that is initialised during startup; see <c>EntryPoint</c>.</summary>
public interface IInitializableSystem
{
    /// <summary>Name of the system in the log.</summary>
    string SystemName { get; }

    bool IsInitialized { get; }

    /// <summary>Starts the initialisation. <see cref="IsInitialized"/> becomes true once it has finished, which may take a while.</summary>
    void Initialize();
}
