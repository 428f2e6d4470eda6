using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>A pooled host on an object of the active scene. It runs one routine at a time, then those queued behind it, and goes back to the pool.</summary>
public sealed class RoutineExecutor : Script, IPoolable
{
    private readonly Queue<IEnumerator> queue = new();
    private readonly RoutineEnumerator current;
    private IRoutineExecutorOwner? owner;
    private Routine? running;

    public RoutineExecutor() => current = new RoutineEnumerator(this);

    /// <summary>Of the current run; 0 while the host is idle. An id is never used again.</summary>
    public uint ID { get; private set; }

    public void SetUp(IRoutineExecutorOwner wrapper) => owner = wrapper;

    public TaskInfo GetTask() => new(ID, this);

    /// <summary>The first step runs now.</summary>
    public TaskInfo RunAsync(IEnumerator routine)
    {
        current.Set(routine);
        var started = StartRoutine(current);
        // One that has ended already may have started the next in the queue.
        if (started.IsRunning) running = started;
        return GetTask();
    }

    public void Pause() => current.IsPaused = true;

    public void Resume() => current.IsPaused = false;

    public void Add(IEnumerator routine) => queue.Enqueue(routine);

    public void StartRunning()
    {
        if (current.IsEmpty && queue.TryDequeue(out var next)) RunAsync(next);
    }

    /// <summary>Breaks the current routine off; the next in the queue starts at once.</summary>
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

    public void ClearRef()
    {
        var former = owner;
        owner = null;
        former?.OnRunnerRemoved(this);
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
        bool brokenOffByError = !current.IsEmpty && running is not { IsRunning: true };
        if (brokenOffByError) EndCurrent();
        if (current.IsEmpty && queue.Count == 0) AsyncStuffPool.Return(this);
    }

    protected override void OnDestroyed() => ClearRef();
}
