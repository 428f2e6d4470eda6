using Kelthorn.App;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Lets a body do one thing at a time. As long as it does, it holds a count in <see cref="ActorsCounter"/>, so that the turn waits.</summary>
public sealed class ActionKeeper(ArcherBody body) : IDebugLogger
{
    private ArcherAction? running;
    private bool middlePassed;

    public bool IsIdle => running is null;

    /// <summary>To a hit or to electricity.</summary>
    public bool IsReacting => running is ReactToDamageAction or ReactToShieldDamageAction or ReactToDischargeAction;

    public void Begin(ArcherAction action)
    {
        this.LogDebug($"ActionKeeper:: Begin: {action}");
        if (body.Archer.IsDead && action is not DieAction) return;              // nothing makes him rise again
        if (running?.Priority >= action.Priority)
        {
            this.LogDebug($"Priority of {action} isn't higher of {running}.  {TimeManager.Now}");
            return;
        }
        if (running is null && action.RaisesActionStarted) body.OnActionStarted();
        while (running is not null) Finish(interrupted: true);
        Run(action);
    }

    /// <summary>The running action is over, and all that belongs to it has been done.</summary>
    public void End()
    {
        Middle();
        if (running is null) return;
        Finish(interrupted: false);
        if (running is null) body.OnActionsEnded();
    }

    /// <summary>The running action is broken off.</summary>
    public void Interrupt()
    {
        if (running is not null) Finish(interrupted: true);
    }

    public void Middle()
    {
        if (running is null || middlePassed) return;
        middlePassed = true;
        running.OnMiddle();
    }

    /// <summary>Brings an arrow onto the bow at once if it is on its way there: the shot has come already.</summary>
    public void Hasten()
    {
        if (running is TakeArrowAction or ChangeArrowAction) End();
    }

    internal void OnMiddle(Move move)
    {
        if (running?.Move == move) Middle();
    }

    /// <summary>The move has come to its end, or another has taken its place.</summary>
    internal void OnMoveEnded(Move move)
    {
        if (running?.Move == move) End();
    }

    private void Run(ArcherAction action)
    {
        (running, middlePassed) = (action, false);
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
