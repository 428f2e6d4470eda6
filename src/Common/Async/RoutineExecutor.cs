using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>Pooled component that runs a queue of coroutines one after another, and then returns to the pool.</summary>
public sealed class RoutineExecutor : Script, IPoolable
{
    private readonly Queue<IEnumerator> queue = new();
    private readonly RoutineEnumerator current;
    private IRoutineExecutorOwner? owner;
    private Routine? runningRoutine;

    public RoutineExecutor() => current = new RoutineEnumerator(this);

    /// <summary>ID of the current task, or 0 if the executor is idle. IDs are never reused.</summary>
    public uint ID { get; private set; }

    public void SetUp(IRoutineExecutorOwner wrapper) => owner = wrapper;

    public TaskInfo GetTask() => new(ID, this);

    /// <summary>Starts a coroutine and runs it up to its first wait.</summary>
    public TaskInfo RunAsync(IEnumerator routine)
    {
        current.Set(routine);
        var started = StartRoutine(current);
        // If the routine has already ended, the next one in the queue may have started and set this field itself.
        if (started.IsRunning) runningRoutine = started;
        return GetTask();
    }

    public void Pause() => current.IsPaused = true;

    public void Resume() => current.IsPaused = false;

    public void Add(IEnumerator routine) => queue.Enqueue(routine);

    public void StartRunning()
    {
        if (current.IsEmpty && queue.TryDequeue(out var next)) RunAsync(next);
    }

    /// <summary>Stops the current coroutine and immediately starts the next one in the queue.</summary>
    public void SkipCurrent()
    {
        StopAllRoutines();
        EndCurrent();
    }

    public void Stop()
    {
        queue.Clear();
        SkipCurrent();
    }

    /// <summary>Notifies the owner that this executor is no longer in use, and clears the reference to the owner.</summary>
    public void ClearRef()
    {
        var previousOwner = owner;
        owner = null;
        previousOwner?.OnRunnerRemoved(this);
    }

    void IPoolable.Reinit()
    {
        Object.SetActive(true);
        ID = AsyncStuffPool.GetNewId();
    }

    void IPoolable.CleanUp() => Object.SetActive(false);

    internal void EndCurrent()
    {
        current.Empty();
        if (queue.Count > 0)
        {
            StartRunning();
            return;
        }
        ID = 0;
        ClearRef();
    }

    protected override void OnFrame()
    {
        bool hasFailed = !current.IsEmpty && runningRoutine is not { IsRunning: true };
        if (hasFailed) EndCurrent();
        if (current.IsEmpty && queue.Count == 0) AsyncStuffPool.Return(this);
    }

    protected override void OnDestroyed() => ClearRef();
}
