using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Wanders about its spot.</summary>
public sealed class DiffusionTransporter : Transporter
{
    private const int Xs = 10, Ys = 11;                       // they meet again only after 110 ways

    /// <summary>In a battle.</summary>
    private const int MaxMoves = 1_000_000;

    private float[]? x, y;
    private FrameMotion motion;
    private int way;
    private bool isRunning;

    /// <summary>Units to each side.</summary>
    public required float Range { get; init; }

    /// <summary>Units in a second.</summary>
    public required float Speed { get; init; }

    public override FrameMotion Motion => motion;

    private Vector2 Target => new(x![way % Xs], y![way % Ys]);

    public override void Activate()
    {
        Draw();
        way++;
        isRunning = true;
    }

    public override void StopAll()
    {
        base.StopAll();
        isRunning = false;
        motion = default;
    }

    public override byte[] GetStartData()
    {
        Draw();
        return new DiffusionStartData(x!, y!).ToBytes();
    }

    public override void SetStartData(byte[]? data)
    {
        if (data is null) return;
        var start = data.FromBytes<DiffusionStartData>();
        if (start.X.Length == Xs && start.Y.Length == Ys && start.X.Concat(start.Y).All(IsWithin)) (x, y) = (start.X, start.Y);
    }

    public override byte[] GetTurnData()
    {
        var place = Carrier.LocalPosition;
        return new DiffusionTurnData(new(place.X, place.Y), way).ToBytes();
    }

    public override void SetTurnData(byte[]? data)
    {
        if (data is null) return;
        var turn = data.FromBytes<DiffusionTurnData>();
        if (!IsWithin(turn.CurPos.X) || !IsWithin(turn.CurPos.Y) || turn.Iteration is < 0 or > MaxMoves) return;
        Carrier.LocalPosition = new(turn.CurPos.X, turn.CurPos.Y, 0);
        way = turn.Iteration;
    }

    protected override void OnFixedStep()
    {
        if (!isRunning) return;
        var from = Carrier.LocalPosition.XY();
        var rest = Target - from;
        float step = Speed * Time.FixedDelta, length = rest.Length();
        var to = length <= step ? Target : from + rest * (step / length);
        if (length <= step) way++;
        Carrier.LocalPosition = new(to, 0);
        motion = new(from, 0, to - from, PivotStepType.Transition);
    }

    private bool IsWithin(float place) => MathF.Abs(place) <= Range;

    private void Draw()
    {
        if (x is not null) return;
        var random = RoundController.I.CreateRandom(Id);
        (x, y) = (Points(Xs), Points(Ys));

        float[] Points(int count) => [.. Enumerable.Range(0, count).Select(_ => float.Lerp(-Range, Range, random.NextSingle()))];
    }
}
