using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>
/// Moves its obstacle along a route between turns, stopping at each pivot that has a delay. The delay is a number of turns.
/// </summary>
public sealed class TurnedTransporter : LineTransporter, IMovableObstacle
{
    private int turnsWaited;
    private bool isMoving;

    /// <summary>Raised when the obstacle starts moving between turns.</summary>
    public event Action<TurnedTransporter>? Moving;

    public bool AllowsDirectShot => !Obstacle.IsAlive() || !CurrentPivot.DirectShotBlocker;

    public override void Begin()
    {
        if (isMoving || ++turnsWaited < MathF.Ceiling(CurrentPivot.Delay?.Time ?? 0)) return;
        turnsWaited = 0;
        isMoving = true;
        Moving?.Invoke(this);
        if (Step.Kind == PivotStepType.Delay) ChangeStep(PivotStepType.Transition);
    }

    public override void StopAll()
    {
        base.StopAll();
        isMoving = false;
        ClearMotion();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ObstaclesController.I.AddMovable(this);
    }

    protected override void OnDestroyed()
    {
        if (ObstaclesController.Exists) ObstaclesController.I.RemoveMovable(this);
    }

    protected override void OnFixedStep()
    {
        if (!isMoving || ShotTimerController.IsAwaitingReplay) return;
        Move(Time.FixedDelta);
        if (Step.Kind != PivotStepType.Delay) return;
        isMoving = false;
        ClearMotion();
    }
}
