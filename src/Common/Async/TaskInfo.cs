using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>
/// Handle to a running task. Once the task has ended, <see cref="ContinueWith"/> throws an exception and the other methods do nothing.
/// </summary>
public readonly record struct TaskInfo(uint TaskId, RoutineExecutor? Runner)
{
    public bool IsAlive => TaskId != 0 && Runner.IsAlive() && Runner.ID == TaskId;

    public bool Alive() => IsAlive;

    public void Pause()
    {
        if (IsAlive) Runner!.Pause();
    }

    public void Resume()
    {
        if (IsAlive) Runner!.Resume();
    }

    public void Stop()
    {
        if (IsAlive) Runner!.Stop();
    }

    /// <summary>Adds a coroutine to the end of this task's queue. The task stays alive until the whole queue has finished.</summary>
    public void ContinueWith(IEnumerator routine)
    {
        if (!IsAlive) throw new InvalidOperationException("Task is not alive.");
        Runner!.Add(routine);
        Runner.StartRunning();
    }
}
