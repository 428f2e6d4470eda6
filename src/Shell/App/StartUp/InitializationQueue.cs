using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// Runs the start-up steps one after another. The queue can wait until a system is ready, however long that takes. If it doesn't wait, the
/// next step begins in the same frame.
/// </summary>
/// <param name="onProgress">Called after each system has been started, with the progress of the queue from 0 to 1.</param>
internal sealed class InitializationQueue(Action<float> onProgress)
{
    private readonly Queue<Action> steps = new();
    private float initialCount;

    /// <summary>Adds a start-up system.</summary>
    /// <param name="system">The system to initialise.</param>
    /// <param name="waitInit">Whether to wait until the system is ready before the next step begins.</param>
    public void Add(IInitializableSystem system, bool waitInit)
    {
        SystemInitializationWatcher.Instance!.Register(system);
        Add(() => InitializeManager(system, waitInit));
    }

    /// <summary>Adds the last step. The queue doesn't continue after it.</summary>
    public void Add(Action step) => steps.Enqueue(step);

    public void Run()
    {
        initialCount = steps.Count;
        TryRunNext();
    }

    /// <summary>Runs the next step. If it fails, the game can't start, and the program ends.</summary>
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
