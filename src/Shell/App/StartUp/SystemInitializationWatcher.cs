using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Waits until all start-up systems are ready, including those that <see cref="InitializationQueue"/> doesn't wait for. This can take a
/// long time, so the watcher survives scene changes.
/// </summary>
public sealed class SystemInitializationWatcher : Component, ISystemInitializationLogger
{
    private const string LogPrefix = "*** SystemInitialization *** ";

    /// <summary>Interval between checks whether all systems are ready, in seconds.</summary>
    private const float CheckInterval = 0.2f;

    private readonly List<WatchedSystem> systems = [];
    private Routine? poll;
    private bool isWatching;

    /// <summary>The current watcher, or null before start-up and once all systems are ready.</summary>
    public static SystemInitializationWatcher? Instance { get; private set; }

    public event Action? AllSystemsReady;

    public void Register(IInitializableSystem system)
    {
        if (isWatching)
        {
            this.LogSystemInitializationError(
                $"{LogPrefix}Can't register {system.SystemName} system when watch process started. Make sure register system before watch process started.");
            return;
        }

        var watched = new WatchedSystem(system);
        watched.Ready += OnSystemReady;
        systems.Add(watched);
        poll ??= StartRoutine(PollLoop());
    }

    /// <summary>Starts waiting for the registered systems. No more systems can be registered afterwards.</summary>
    public void StartWatch()
    {
        if (isWatching)
        {
            this.LogSystemInitialization(LogPrefix + "Already watching. Skip.", LogLevel.Warning);
            return;
        }
        isWatching = true;
        StartRoutine(WatchLoop());
    }

    protected override void OnCreated()
    {
        Instance = this;
        Object.MakePersistent();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    private IEnumerator PollLoop()
    {
        while (true)
        {
            foreach (var system in systems.ToArray()) system.Check();
            yield return null;
        }
    }

    private IEnumerator WatchLoop()
    {
        while (!systems.TrueForAll(s => s.IsReady)) yield return Wait.Seconds(CheckInterval);
        this.LogSystemInitialization(LogPrefix + "All systems are ready.");
        AllSystemsReady.Raise();
        Instance = null;
        Object.Destroy();
    }

    private void OnSystemReady(WatchedSystem watched)
    {
        watched.Ready -= OnSystemReady;
        this.LogSystemInitialization($"{LogPrefix}{watched.System.SystemName} system is ready.");
    }
}
