using System.Collections;

namespace Morvek.Common.Async;

/// <summary>Pausable enumerator that steps through the current coroutine of a <see cref="RoutineExecutor"/>.</summary>
internal sealed class RoutineEnumerator(RoutineExecutor owner) : IEnumerator
{
    private IEnumerator? routine;

    public bool IsEmpty => routine is null;

    public bool IsPaused { get; set; }

    /// <summary>Most recent value yielded by the coroutine, which tells the engine what to wait for. Yielded again while paused.</summary>
    public object? Current => routine?.Current;

    public void Set(IEnumerator next) => routine = next;

    public void Empty()
    {
        routine = null;
        IsPaused = false;
    }

    public bool MoveNext()
    {
        if (IsPaused) return true;
        if (routine is not { } current) return false;
        bool hasNext = current.MoveNext();
        // The routine may have stopped itself during this step, and may even have started another one on the same executor.
        if (current != routine) return false;
        if (!hasNext) owner.EndCurrent();
        return hasNext;
    }

    public void Reset() => throw new NotSupportedException();
}
