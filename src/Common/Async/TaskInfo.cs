using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>
/// Handle of a running task. Once the task has ended, calls to its methods do nothing. Only <see cref="ContinueWith"/> throws an exception.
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

    /// <summary>Adds another routine to the end of this task's queue. The task stays alive until all of them have ended.</summary>
    public void ContinueWith(IEnumerator routine)
    {
        if (!IsAlive) throw new InvalidOperationException("Task is not alive.");
        Runner!.Add(routine);
        Runner.StartRunning();
    }
}
