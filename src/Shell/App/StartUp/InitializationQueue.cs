using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.App;

/// <summary>
/// Start-up's steps, one after another. One that has nothing to wait for lets the next begin within the same frame. A system that is waited for holds the
/// queue until it is ready, however long that takes.
/// </summary>
/// <param name="report">Hears how much is done, 0 to 1, after each system.</param>
internal sealed class InitializationQueue(Action<float> report)
{
    private readonly Queue<Action> steps = new();
    private float initialCount;

    public void Add(IInitializableSystem system, bool waitInit)
    {
        SystemInitializationWatcher.Instance!.Register(system);
        Add(() => InitializeManager(system, waitInit));
    }

    public void Add(Action step) => steps.Enqueue(step);

    public void Run()
    {
        initialCount = steps.Count;
        Go();
    }

    /// <summary>Nothing comes after a step that fails, so the program can only end.</summary>
    private void Go()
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
        report((initialCount - steps.Count) / initialCount);
        if (waitInit) Tasks.RunByCondition(() => system.IsInitialized, Go);
        else RunNext();
    }
}
