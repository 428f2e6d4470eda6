namespace Kelthorn.App;

/// <summary>A system that is initialised during start-up; see <c>EntryPoint</c>.</summary>
public interface IInitializableSystem
{
    /// <summary>System name for log messages.</summary>
    string SystemName { get; }

    bool IsInitialized { get; }

    /// <summary>Starts the initialisation, which may take a while. <see cref="IsInitialized"/> becomes true when it is complete.</summary>
    void Initialize();
}
