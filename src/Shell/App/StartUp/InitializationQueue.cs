using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// Runs the start-up steps in order. Some steps wait until their system is ready, however long that takes. After any other step, the next
/// one begins in the same frame.
/// </summary>
/// <param name="onProgress">Called after each system has been started, with the queue's progress from 0 to 1.</param>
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

    /// <summary>Adds the final step. The queue stops after running it.</summary>
    public void Add(Action step) => steps.Enqueue(step);

    public void Run()
    {
        initialCount = steps.Count;
        TryRunNext();
    }

    /// <summary>Runs the next step. If it fails, the game reports the error and exits.</summary>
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
