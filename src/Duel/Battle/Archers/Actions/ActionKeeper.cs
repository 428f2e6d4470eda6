using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Runs the actions of an archer's body, one at a time. The turn waits for each action, because <see cref="ActorsCounter"/> counts it.
/// </summary>
public sealed class ActionKeeper(ArcherBody body) : IDebugLogger
{
    private ArcherAction? running;
    private bool middlePassed;

    public bool IsIdle => running is null;

    /// <summary>Whether the archer is reacting to a hit or to an electric discharge.</summary>
    public bool IsReacting => running is ReactToDamageAction or ReactToShieldDamageAction or ReactToDischargeAction;

    /// <summary>
    /// Starts an action. It interrupts a running action with a lower priority, and is ignored if the priority isn't higher.
    /// </summary>
    public void Begin(ArcherAction action)
    {
        this.LogDebug($"ActionKeeper:: Begin: {action}");
        if (body.Archer.IsDead && action is not DieAction) return;              // a dead archer stays dead
        if (running?.Priority >= action.Priority)
        {
            this.LogDebug($"Priority of {action} isn't higher of {running}.  {TimeManager.Now}");
            return;
        }

        if (running is null && action.RaisesActionStarted) body.OnActionStarted();
        while (running is not null) Finish(interrupted: true);
        Run(action);
    }

    /// <summary>
    /// Completes the running action, if there is one. Calls its <see cref="ArcherAction.OnMiddle"/> first if that hasn't happened yet.
    /// </summary>
    public void End()
    {
        Middle();
        if (running is null) return;
        Finish(interrupted: false);
        if (running is null) body.OnActionsEnded();
    }

    /// <summary>Stops the running action before it is complete, if there is one.</summary>
    public void Interrupt()
    {
        if (running is not null) Finish(interrupted: true);
    }

    /// <summary>Calls <see cref="ArcherAction.OnMiddle"/> of the running action, unless that has already happened.</summary>
    public void Middle()
    {
        if (running is null || middlePassed) return;
        middlePassed = true;
        running.OnMiddle();
    }

    /// <summary>Immediately puts the arrow on the bow if the archer is still taking it. Called when the archer begins to aim.</summary>
    public void Hasten()
    {
        if (running is TakeArrowAction or ChangeArrowAction) End();
    }

    /// <summary>Called when the animation of an action has reached its decisive moment.</summary>
    internal void OnMiddle(Move move)
    {
        if (running?.Move == move) Middle();
    }

    /// <summary>Called when an animation has ended or has been replaced by another one.</summary>
    internal void OnMoveEnded(Move move)
    {
        if (running?.Move == move) End();
    }

    private void Run(ArcherAction action)
    {
        running = action;
        middlePassed = false;
        ActorsCounter.I.Add(action);
        try
        {
            action.Begin(this);
        }
        catch
        {
            if (running == action) Finish(interrupted: true);
            throw;
        }
    }

    private void Finish(bool interrupted)
    {
        var action = running!;
        running = null;
        try
        {
            action.End(interrupted);
        }
        finally
        {
            ActorsCounter.Leave(action);
        }
    }
}
