using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Goes round and round from the beginning of the battle.</summary>
public sealed class RealTimeTransporter : LineTransporter
{
    /// <summary>After word from the other player's game it isn't put in its right place at once: it drifts there.</summary>
    private const float CorrectionTime = 1;

    /// <summary>Seconds; no way and no rest on a route takes as long.</summary>
    private const float MaxStepSeconds = 600;

    private Vector2 correction;
    private float corrected = CorrectionTime;
    private bool isRunning;

    protected override Vector2 Offset => correction * (1 - (corrected / CorrectionTime).Saturate());

    public override void Activate() => isRunning = true;

    public override void StopAll()
    {
        base.StopAll();
        isRunning = false;
        Rest();
    }

    public override byte[] GetTurnData() => new RealTimeTransporterData(CurrentPivot.Id, Step.Elapsed, Step.Kind).ToBytes();

    public override void SetTurnData(byte[]? data)
    {
        if (data is null) return;
        var (id, elapsed, kind) = data.FromBytes<RealTimeTransporterData>();
        if (FindPivot(id) is not { } pivot || elapsed is < 0 or > MaxStepSeconds) return;
        var seen = Carrier.Position.XY();
        CurrentPivot = pivot;
        Place = CurrentPivot.Transform.Position.XY();
        ChangeStep(kind);
        Step.SetElapsed(elapsed);
        (correction, corrected) = (seen - Place, 0);
        Put();
    }

    protected override void OnFixedStep()
    {
        if (!isRunning) return;
        corrected += Time.FixedDelta;
        Move(Time.FixedDelta);
    }
}
