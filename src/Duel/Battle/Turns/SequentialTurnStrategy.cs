using System.Collections;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A strategy with turns: the camera goes to a shooter, he shoots, and when all is still the next turn comes.</summary>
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

    protected void SwitchTo(Location next) => Slave.Switch(next, IsArcherShown, OnCameraFinished);

    /// <summary>The shooter has come into view; asked until it is true.</summary>
    protected virtual bool IsArcherShown()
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

    /// <summary>Lets everything that the shot has set off come to an end, and goes on from there.</summary>
    protected void WaitForActors()
    {
        if (!isWaiting) Slave.StartRoutine(Wait());
    }

    /// <summary>What comes between the last movement and the next turn.</summary>
    protected virtual IEnumerator AfterActors()
    {
        yield break;
    }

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
