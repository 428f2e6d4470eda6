using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common.Async;

/// <summary>The handle of a run. It is dead once the run has ended; using a dead or default handle does nothing, but for <see cref="ContinueWith"/>.</summary>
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

    /// <summary>Runs another routine after this one and all queued before; the handle stays alive until the last has ended.</summary>
    public void ContinueWith(IEnumerator routine)
    {
        if (!IsAlive) throw new InvalidOperationException("Task is not alive.");
        Runner!.Add(routine);
        Runner.StartRunning();
    }
}
