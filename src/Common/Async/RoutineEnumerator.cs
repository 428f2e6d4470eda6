using System.Collections;

namespace Morvek.Common.Async;

/// <summary>What the engine steps through on a host: the host's current routine, which can be held.</summary>
internal sealed class RoutineEnumerator(RoutineExecutor owner) : IEnumerator
{
    private IEnumerator? routine;

    public bool IsEmpty => routine is null;

    public bool IsPaused { get; set; }

    /// <summary>While it is held, the engine meets the routine's last wait again.</summary>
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
        bool goesOn = current.MoveNext();
        // Its own step may have stopped it, and even started another on the same host.
        if (current != routine) return false;
        if (!goesOn) owner.EndCurrent();
        return goesOn;
    }

    public void Reset() => throw new NotSupportedException();
}
