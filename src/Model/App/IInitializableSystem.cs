namespace Kelthorn.App;

/// <summary>A system that start-up brings up; see <c>EntryPoint</c>.</summary>
public interface IInitializableSystem
{
    /// <summary>For the log.</summary>
    string SystemName { get; }

    bool IsInitialized { get; }

    /// <summary>Begins the system's work, which may end now or later.</summary>
    void Initialize();
}
