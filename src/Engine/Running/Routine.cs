using System.Collections;

namespace Kelthorn.Engine;

/// <summary>
/// A coroutine: code that runs over several frames and can wait in between. Started with <see cref="Component.StartRoutine"/>.
/// </summary>
public sealed class Routine
{
    /// <summary>The sequences that are running. Each one waits for the one above it, and the innermost is on top.</summary>
    private readonly Stack<IEnumerator> steps = new();
    private readonly Component owner;
    private readonly Clock clock;
    private IEnumerator? lastEnded;

    /// <summary>The value that was last yielded, which determines when the routine continues.</summary>
    private object? waiting;

    /// <summary>End of the current wait: a time in seconds or a frame number, depending on the kind of wait.</summary>
    private double due;

    /// <summary>Frame in which the current wait began. The wait never ends in the same frame.</summary>
    private long frameOfWait;

    private bool isStepping;

    internal Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        clock = owner.Stage.Clock;
        steps.Push(first);
    }

    /// <summary>Whether the routine is still running. False once it has finished, was stopped or has thrown an exception.</summary>
    public bool IsRunning { get; private set; } = true;

    internal Component Owner => owner;

    internal RoutinePhase Phase { get; private set; }

    /// <summary>Stops the routine and all sequences nested in it. Their finally blocks still run.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        owner.Stage.Routines.Forget(this);
        // A routine that stops itself still has to finish its current step. Until then, no finally block may run.
        if (!isStepping) DisposeSteps();
    }

    /// <summary>Continues the routine if its current wait is over.</summary>
    internal void Continue()
    {
        if (IsRunning && IsOver()) Step();
    }

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void Step()
    {
        try
        {
            while (IsRunning && steps.TryPeek(out var step))
            {
                isStepping = true;
                bool goesOn = step.MoveNext();
                isStepping = false;

                if (!IsRunning) break;
                if (!goesOn) lastEnded = steps.Pop();
                else if (WaitFor(step.Current)) return;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, owner);
        }

        isStepping = false;
        if (IsRunning) Stop();
        else DisposeSteps();
    }

    /// <summary>Runs the finally blocks of all sequences that haven't ended, innermost first.</summary>
    private void DisposeSteps()
    {
        while (steps.TryPop(out var step))
        {
            try { (step as IDisposable)?.Dispose(); }
            // An exception in one finally block mustn't stop the others from running.
            catch (Exception error) { Log.Exception(error, owner); }
        }
    }

    /// <summary>
    /// Begins to wait for a yielded value. Returns false if there is nothing to wait for, so that the routine continues immediately.
    /// </summary>
    private bool WaitFor(object? value)
    {
        Phase = RoutinePhase.Frame;
        waiting = value;

        switch (value)
        {
            // A paused sequence yields its last value again. If that is a nested sequence that has already ended, it mustn't run again. The
            // routine waits for the next frame instead.
            case IEnumerator inner when inner != lastEnded:
                steps.Push(inner);
                return false;
            case Routine { IsRunning: false }:
                waiting = null;
                return false;
            case Wait.AtEndOfFrame:
                Phase = RoutinePhase.EndOfFrame;
                break;
            case Wait.ForSeconds wait:
                due = (wait.Real ? clock.UnscaledNow : clock.Now) + wait.Length;
                break;
            case Wait.ForFrames wait:
                due = clock.Frame + wait.Count;
                break;
            case null or IEnumerator or Routine or Wait or Task:
                break;
            default:
                throw new InvalidOperationException(
                    $"A routine can't wait for a {value.GetType().Name}. Yield null, a Wait, a sequence, a routine or a task.");
        }

        frameOfWait = clock.Frame;
        return true;
    }

    private bool IsOver()
    {
        if (Phase != RoutinePhase.Frame) return true;
        if (clock.Frame == frameOfWait) return false;
        return waiting switch
        {
            Wait.ForSeconds wait => (wait.Real ? clock.UnscaledNow : clock.Now) >= due,
            Wait.ForFrames => clock.Frame >= due,
            Wait.UntilTrue wait => Holds(wait.Condition),
            Routine other => !other.IsRunning,
            Task task => task.IsCompleted,
            _ => true,
        };
    }

    /// <summary>Checks the condition of a wait. If it throws an exception, the routine stops.</summary>
    private bool Holds(Func<bool> condition)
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
