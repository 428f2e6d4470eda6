using System.Collections;

namespace Kelthorn.Engine;

/// <summary>A running sequence of steps; see <see cref="Component.StartRoutine"/> and <see cref="Wait"/>.</summary>
public sealed class Routine
{
    private readonly Stack<IEnumerator> steps = new();
    private readonly Component owner;
    private readonly Clock clock;
    private IEnumerator? lastEnded;
    private object? waiting;
    private double due;
    private bool isStepping;

    internal Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        clock = owner.Stage.Clock;
        steps.Push(first);
    }

    /// <summary>Neither at its end, nor stopped, nor broken off by an error.</summary>
    public bool IsRunning { get; private set; } = true;

    internal Component Owner => owner;

    internal RoutinePhase Phase { get; private set; }

    /// <summary>Ends it, with everything that runs inside it; nothing is called back.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        owner.Stage.Routines.Forget(this);
        // A routine that stops itself still has to finish its current step. Until then, no finally block may run.
        if (!isStepping) DisposeSteps();
    }

    /// <summary>Goes on if what it waits for has come.</summary>
    internal void Continue()
    {
        if (IsRunning && IsOver()) Step();
    }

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

    /// <summary>Runs the finally blocks of all steps that haven't ended, the innermost one first.</summary>
    private void DisposeSteps()
    {
        while (steps.TryPop(out var step))
        {
            try { (step as IDisposable)?.Dispose(); }
            // An exception in one finally block mustn't stop the others from running.
            catch (Exception error) { Log.Exception(error, owner); }
        }
    }

    /// <summary>False when there is nothing to wait for and the steps go on at once.</summary>
    private bool WaitFor(object? value)
    {
        Phase = RoutinePhase.Frame;
        waiting = value;
        switch (value)
        {
            // A sequence that has ended already is met again when whoever yields it is on hold: that is a wait for the next frame.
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
                throw new InvalidOperationException($"A routine can't wait for a {value.GetType().Name}: yield null, a Wait, a routine or a task.");
        }
        frameOfWait = clock.Frame;
        return true;
    }

    private long frameOfWait;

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
