using System.Collections;

namespace Kelthorn.Engine;

/// <summary>
/// A coroutine: code that runs over several frames and can wait in between. Started with <see cref="Component.StartRoutine"/>.
/// </summary>
public sealed class Routine
{
    /// <summary>Stack of nested enumerators. Each one waits for the one above it to end.</summary>
    private readonly Stack<IEnumerator> sequences = new();
    private readonly Component owner;
    private readonly Clock clock;
    private IEnumerator? lastEndedSequence;

    /// <summary>The most recently yielded value, which determines when the routine continues.</summary>
    private object? yieldedValue;

    /// <summary>When the current wait ends: a time in seconds or a frame number, depending on the kind of wait.</summary>
    private double waitEnd;

    /// <summary>Frame in which the current wait began. Only <see cref="Wait.EndOfFrame"/> can end in the same frame.</summary>
    private long waitStartFrame;

    private bool isStepping;

    internal Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        clock = owner.Stage.Clock;
        sequences.Push(first);
    }

    /// <summary>Whether the routine is still running. False once it has finished, been stopped or thrown an exception.</summary>
    public bool IsRunning { get; private set; } = true;

    internal Component Owner => owner;

    internal RoutinePhase Phase { get; private set; }

    /// <summary>Stops the routine, including any nested enumerators. Their finally blocks still run.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        owner.Stage.Routines.RemoveFromOwner(this);
        // A routine that stops itself still has to finish its current step. Until then, no finally block may run.
        if (!isStepping) DisposeSequences();
    }

    /// <summary>Continues the routine if its current wait is over.</summary>
    internal void Continue()
    {
        if (IsRunning && IsWaitOver()) RunToNextWait();
    }

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void RunToNextWait()
    {
        try
        {
            while (IsRunning && sequences.TryPeek(out var sequence))
            {
                isStepping = true;
                bool hasYielded = sequence.MoveNext();
                isStepping = false;

                if (!IsRunning) break;
                if (!hasYielded) lastEndedSequence = sequences.Pop();
                else if (WaitFor(sequence.Current)) return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, owner);
        }

        isStepping = false;
        if (IsRunning) Stop();
        else DisposeSequences();
    }

    /// <summary>Runs the finally blocks of all enumerators that haven't ended, innermost first.</summary>
    private void DisposeSequences()
    {
        while (sequences.TryPop(out var sequence))
        {
            try { (sequence as IDisposable)?.Dispose(); }
            // An exception in one finally block mustn't stop the others from running.
            catch (Exception error) { Log.Exception(error, owner); }
        }
    }

    /// <summary>Processes a yielded value. Returns true if the routine has to wait, or false if it can continue immediately.</summary>
    private bool WaitFor(object? value)
    {
        Phase = RoutinePhase.Frame;
        yieldedValue = value;

        switch (value)
        {
            // A paused enumerator yields its previous value again. If that value is a nested enumerator that has already ended, it mustn't
            // run again. The routine waits for the next frame instead.
            case IEnumerator inner when inner != lastEndedSequence:
                sequences.Push(inner);
                return false;
            case Routine { IsRunning: false }:
                yieldedValue = null;
                return false;
            case Wait.AtEndOfFrame:
                Phase = RoutinePhase.EndOfFrame;
                break;
            case Wait.ForSeconds wait:
                waitEnd = (wait.IsRealTime ? clock.UnscaledNow : clock.Now) + wait.Length;
                break;
            case Wait.ForFrames wait:
                waitEnd = clock.Frame + wait.Count;
                break;
            case null or IEnumerator or Routine or Wait or Task:
                break;
            default:
                throw new InvalidOperationException(
                    $"A routine can't wait for a {value.GetType().Name}. Yield null, a Wait, a sequence, a routine or a task.");
        }

        waitStartFrame = clock.Frame;
        return true;
    }

    private bool IsWaitOver()
    {
        if (Phase != RoutinePhase.Frame) return true;
        if (clock.Frame == waitStartFrame) return false;
        return yieldedValue switch
        {
            Wait.ForSeconds wait => (wait.IsRealTime ? clock.UnscaledNow : clock.Now) >= waitEnd,
            Wait.ForFrames => clock.Frame >= waitEnd,
            Wait.UntilTrue wait => CheckCondition(wait.Condition),
            Routine other => !other.IsRunning,
            Task task => task.IsCompleted,
            _ => true,
        };
    }

    /// <summary>Evaluates the condition that the routine is waiting for. If it throws an exception, the routine stops.</summary>
    private bool CheckCondition(Func<bool> condition)
    {
        try { return condition(); }
        catch (Exception error)
        {
            Log.Exception(error, owner);
            Stop();
            return false;
        }
    }
}
