using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Base class for strategies in which archers take turns. The camera moves to an archer, who then shoots. The next turn begins when
/// everything has come to rest.
/// </summary>
public abstract class SequentialTurnStrategy : TurnStrategy, IDebugLogger
{
    private bool isWaiting;

    protected SequentialTurnStrategy(ITurnController controller)
    {
        Controller = controller;
        Slave = Script.CreateInstance<TurnControllerSlave>(isImmortal: false);
        Slave.SetController(controller);
    }

    public override bool IsWaitingForActors => isWaiting;

    protected ITurnController Controller { get; }

    protected TurnControllerSlave Slave { get; }

    public override void OnShotDone() => WaitForActors();

    public override void Dispose()
    {
        if (Slave.IsAlive()) Slave.Dispose();
    }

    protected void SwitchTo(Location next) => Slave.Switch(next, ReportIfArcherShown, OnCameraFinished);

    /// <summary>Returns whether the shooter has come into view, and reports it if so. Called every frame until it returns true.</summary>
    protected virtual bool ReportIfArcherShown()
    {
        if (!RoundCamera.I.ViewBounds.Contains(Slave.CurrentArcher.Body.Position)) return false;
        OnArcherShown();
        return true;
    }

    protected virtual void OnArcherShown()
    {
        PlayTerms.Master.ChangeWind();
        Controller.OnArcherShown(Slave.CurrentLocation);
    }

    protected virtual void OnCameraFinished()
    {
        ShotTimerController.I.ResetShotTimer();
        Slave.OnCamFinishMoving();
    }

    /// <summary>Waits until all effects of the shot are over, and then finishes the turn.</summary>
    protected void WaitForActors()
    {
        if (!isWaiting) Slave.StartRoutine(Wait());
    }

    /// <summary>
    /// Coroutine that runs after everything has come to rest, but before <see cref="OnActorsEnd"/>. Does nothing by default.
    /// </summary>
    protected virtual IEnumerator AfterActors()
    {
        yield break;
    }

    /// <summary>Called when the turn is completely over. Starts the next turn or ends the round.</summary>
    protected abstract void OnActorsEnd();

    private IEnumerator Wait()
    {
        this.LogDebug("WaitForActors");
        isWaiting = true;
        while (ActorsCounter.I.Count != 0) yield return null;
        this.LogDebug("WaitForActors ActorsCounter.I.Count = 0");

        yield return AfterActors();
        this.LogDebug("WaitForActors OnActorsEnd");

        isWaiting = false;
        OnActorsEnd();
        ShotTimerController.I.OnActorsEnd();
    }
}
