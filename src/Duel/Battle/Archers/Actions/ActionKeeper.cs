using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Runs an archer's actions, such as shooting or reacting to a hit, one at a time. Each action is added to the <see cref="ActorsCounter"/>,
/// which makes the turn wait for it.
/// </summary>
public sealed class ActionKeeper(ArcherBody body) : IDebugLogger
{
    private ArcherAction? runningAction;
    private bool hasReachedMiddle;

    public bool IsIdle => runningAction is null;

    /// <summary>Whether the archer is reacting to a hit or to an electric discharge.</summary>
    public bool IsReacting => runningAction is ReactToDamageAction or ReactToShieldDamageAction or ReactToDischargeAction;

    /// <summary>
    /// Starts an action and interrupts any running action with a lower priority. If the running action has the same or a higher priority,
    /// the new one is ignored.
    /// </summary>
    public void Begin(ArcherAction action)
    {
        this.LogDebug($"ActionKeeper:: Begin: {action}");
        if (body.Archer.IsDead && action is not DieAction) return; // a dead archer stays dead
        if (runningAction?.Priority >= action.Priority)
        {
            this.LogDebug($"Priority of {action} isn't higher of {runningAction}.  {TimeManager.Now}");
            return;
        }

        if (runningAction is null && action.RaisesActionStarted) body.OnActionStarted();
        while (runningAction is not null) Finish(interrupted: true);
        Run(action);
    }

    /// <summary>
    /// Completes the running action, if there is one. Calls its <see cref="ArcherAction.OnMiddle"/> first if that hasn't happened yet.
    /// </summary>
    public void End()
    {
        Middle();
        if (runningAction is null) return;
        Finish(interrupted: false);
        if (runningAction is null) body.OnActionsEnded();
    }

    /// <summary>Stops the running action, if there is one, without completing it.</summary>
    public void Interrupt()
    {
        if (runningAction is not null) Finish(interrupted: true);
    }

    /// <summary>Calls <see cref="ArcherAction.OnMiddle"/> on the running action, unless that has already happened.</summary>
    public void Middle()
    {
        if (runningAction is null || hasReachedMiddle) return;
        hasReachedMiddle = true;
        runningAction.OnMiddle();
    }

    /// <summary>
    /// If the archer is still taking or changing an arrow, completes that action immediately. Called when the archer begins to aim.
    /// </summary>
    public void FinishTakingArrow()
    {
        if (runningAction is TakeArrowAction or ChangeArrowAction) End();
    }

    /// <summary>Called at the key moment of an animation, such as when a hand grabs the arrow.</summary>
    internal void OnMiddle(Move move)
    {
        if (runningAction?.Move == move) Middle();
    }

    /// <summary>Called when an animation has ended or has been replaced by another one.</summary>
    internal void OnMoveEnded(Move move)
    {
        if (runningAction?.Move == move) End();
    }

    private void Run(ArcherAction action)
    {
        runningAction = action;
        hasReachedMiddle = false;
        ActorsCounter.I.Add(action);
        try
        {
            action.Begin(this);
        }
        catch
        {
            if (runningAction == action) Finish(interrupted: true);
            throw;
        }
    }

    private void Finish(bool interrupted)
    {
        var action = runningAction!;
        runningAction = null;
        try
        {
            action.End(interrupted);
        }
        finally
        {
            ActorsCounter.RemoveIfPresent(action);
        }
    }
}
