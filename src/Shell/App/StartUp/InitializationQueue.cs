using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// Initialises the game's systems one after another during start-up. After each system, the queue either waits until it is ready, without a
/// timeout, or continues in the same frame.
/// </summary>
/// <param name="onProgress">Called after each system's initialisation has been started, with the overall progress from 0 to 1.</param>
internal sealed class InitializationQueue(Action<float> onProgress)
{
    private readonly Queue<Action> steps = new();
    private float initialCount;

    /// <summary>Adds a system to initialise.</summary>
    /// <param name="system">The system to initialise.</param>
    /// <param name="waitInit">Whether to wait until the system is ready before the next step begins.</param>
    public void Add(IInitializableSystem system, bool waitInit)
    {
        SystemInitializationWatcher.Instance!.Register(system);
        Add(() => InitializeManager(system, waitInit));
    }

    /// <summary>Adds the final step. The queue stops after running it.</summary>
    public void Add(Action step) => steps.Enqueue(step);

    public void Run()
    {
        initialCount = steps.Count;
        TryRunNext();
    }

    /// <summary>Runs the next step. If it throws, the game shows the error and exits.</summary>
    private void TryRunNext()
    {
        try { RunNext(); }
        catch (Exception error)
        {
            Log.Exception(error, "start");
            Stage.Current.Platform.Fail(error);
        }
    }

    private void RunNext() => steps.Dequeue()();

    private void InitializeManager(IInitializableSystem system, bool waitInit)
    {
        GameLogger.Log($"InitializeManager Queue Count = {steps.Count}", LogChannel.Debug);
        system.Initialize();
        onProgress((initialCount - steps.Count) / initialCount);
        if (waitInit) Tasks.RunByCondition(() => system.IsInitialized, TryRunNext);
        else RunNext();
    }
}
