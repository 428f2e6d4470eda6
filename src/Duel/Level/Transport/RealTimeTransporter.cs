using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Moves its obstacle along a route continuously, starting when the round begins.</summary>
public sealed class RealTimeTransporter : LineTransporter
{
    /// <summary>
    /// How long the obstacle takes to drift to a position received from the opponent's client, in seconds. Avoids a visible jump.
    /// </summary>
    private const float CorrectionTime = 1;

    /// <summary>Maximum elapsed step time accepted from the opponent's client, in seconds. No step on any route lasts this long.</summary>
    private const float MaxStepSeconds = 600;

    /// <summary>
    /// Offset of the displayed position from the one received from the opponent's client, in world units. Fades out over time.
    /// </summary>
    private Vector2 correction;

    /// <summary>Time since the most recent correction began, in seconds.</summary>
    private float correctionElapsed = CorrectionTime;

    private bool isRunning;

    protected override Vector2 Offset => correction * (1 - (correctionElapsed / CorrectionTime).Saturate());

    public override void Activate() => isRunning = true;

    public override void StopAll()
    {
        base.StopAll();
        isRunning = false;
        ClearMotion();
    }

    public override byte[] GetTurnData() => new RealTimeTransporterData(CurrentPivot.Id, Step.Elapsed, Step.Kind).ToBytes();

    public override void SetTurnData(byte[]? data)
    {
        if (data is null) return;
        var (id, elapsed, kind) = data.FromBytes<RealTimeTransporterData>();
        if (FindPivot(id) is not { } pivot || elapsed is < 0 or > MaxStepSeconds) return;

        var displayedPosition = Carrier.Position.XY();
        bool isNewStep = pivot != CurrentPivot || kind != Step.Kind;
        bool leadsBack = pivot != CurrentPivot && pivot != CurrentPivot.Transition?.NextPivot;
        CurrentPivot = pivot;
        RoutePosition = CurrentPivot.Transform.Position.XY();
        if (isNewStep) ChangeStep(kind, isAnnounced: !leadsBack);
        Step.SetElapsed(elapsed);

        correction = displayedPosition - RoutePosition;
        correctionElapsed = 0;
        UpdateCarrier();
    }

    protected override void OnFixedStep()
    {
        if (!isRunning || ShotTimerController.IsAwaitingReplay) return;
        correctionElapsed += Time.FixedDelta;
        Move(Time.FixedDelta);
    }
}
