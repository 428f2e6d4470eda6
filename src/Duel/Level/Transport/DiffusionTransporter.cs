using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Moves its obstacle between random points around its spot.</summary>
public sealed class DiffusionTransporter : Transporter
{
    /// <summary>
    /// Number of random x coordinates to cycle through. Coprime with <see cref="YCount"/>, so the targets only repeat after 110 moves.
    /// </summary>
    private const int XCount = 10;

    /// <summary>Number of random y coordinates to cycle through.</summary>
    private const int YCount = 11;

    /// <summary>Highest move index accepted from the opponent's client. No battle lasts that long.</summary>
    private const int MaxMoves = 1_000_000;

    private float[]? targetXs, targetYs;
    private FrameMotion motion;

    /// <summary>Index of the current move, which determines the target.</summary>
    private int moveIndex;

    private bool isRunning;

    /// <summary>Maximum distance from the spot along each axis, in world units.</summary>
    public required float Range { get; init; }

    /// <summary>Speed in world units per second.</summary>
    public required float Speed { get; init; }

    public override FrameMotion Motion => motion;

    private Vector2 Target => new(targetXs![moveIndex % XCount], targetYs![moveIndex % YCount]);

    public override void Activate()
    {
        ChooseTargets();
        moveIndex++;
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
        ChooseTargets();
        return new DiffusionStartData(targetXs!, targetYs!).ToBytes();
    }

    public override void SetStartData(byte[]? data)
    {
        if (data is null) return;
        var start = data.FromBytes<DiffusionStartData>();
        if (start.X.Length == XCount && start.Y.Length == YCount && start.X.Concat(start.Y).All(IsInRange))
        {
            targetXs = start.X;
            targetYs = start.Y;
        }
    }

    public override byte[] GetTurnData()
    {
        var position = Carrier.LocalPosition;
        return new DiffusionTurnData(new(position.X, position.Y), moveIndex).ToBytes();
    }

    public override void SetTurnData(byte[]? data)
    {
        if (data is null) return;
        var turn = data.FromBytes<DiffusionTurnData>();
        if (!IsInRange(turn.CurPos.X) || !IsInRange(turn.CurPos.Y) || turn.Iteration is < 0 or > MaxMoves) return;
        Carrier.LocalPosition = new(turn.CurPos.X, turn.CurPos.Y, 0);
        moveIndex = turn.Iteration;
    }

    protected override void OnFixedStep()
    {
        if (!isRunning || ShotTimerController.IsAwaitingReplay) return;

        var from = Carrier.LocalPosition.XY();
        var remaining = Target - from;
        float step = Speed * Time.FixedDelta;
        float length = remaining.Length();
        var to = length <= step ? Target : from + remaining * (step / length);
        if (length <= step) moveIndex++;

        Carrier.LocalPosition = new(to, 0);
        motion = new(from, 0, to - from, PivotStepType.Transition);
    }

    private bool IsInRange(float coordinate) => MathF.Abs(coordinate) <= Range;

    /// <summary>
    /// Generates the random target coordinates, unless they have already been generated or received from the opponent's client.
    /// </summary>
    private void ChooseTargets()
    {
        if (targetXs is not null) return;
        var random = RoundController.I.CreateRandom(Id);
        targetXs = Points(XCount);
        targetYs = Points(YCount);

        float[] Points(int count) => [.. Enumerable.Range(0, count).Select(_ => float.Lerp(-Range, Range, random.NextSingle()))];
    }
}
