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
    /// Number of random x coordinates. It has no common divisor with <see cref="Ys"/>, so the targets repeat only after 110 moves.
    /// </summary>
    private const int Xs = 10;

    /// <summary>Number of random y coordinates.</summary>
    private const int Ys = 11;

    /// <summary>Highest move number accepted from the other player's game. No battle lasts that long.</summary>
    private const int MaxMoves = 1_000_000;

    private float[]? x, y;
    private FrameMotion motion;

    /// <summary>Number of the current move. Determines the target.</summary>
    private int way;

    private bool isRunning;

    /// <summary>Maximum distance from the spot along each axis, in world units.</summary>
    public required float Range { get; init; }

    /// <summary>Speed in world units per second.</summary>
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
        if (start.X.Length == Xs && start.Y.Length == Ys && start.X.Concat(start.Y).All(IsWithin))
        {
            x = start.X;
            y = start.Y;
        }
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
        float step = Speed * Time.FixedDelta;
        float length = rest.Length();
        var to = length <= step ? Target : from + rest * (step / length);
        if (length <= step) way++;

        Carrier.LocalPosition = new(to, 0);
        motion = new(from, 0, to - from, PivotStepType.Transition);
    }

    private bool IsWithin(float place) => MathF.Abs(place) <= Range;

    /// <summary>Chooses the random coordinates of the targets, unless this game already has them.</summary>
    private void Draw()
    {
        if (x is not null) return;
        var random = RoundController.I.CreateRandom(Id);
        x = Points(Xs);
        y = Points(Ys);

        float[] Points(int count) => [.. Enumerable.Range(0, count).Select(_ => float.Lerp(-Range, Range, random.NextSingle()))];
    }
}
