using System.Collections;
using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Background of the ice world. In most battles, a seal sleeps on the ice. It may look up when an arrow flies past.</summary>
internal sealed class IceBack() : BackController(PaperWorld.Ice, "AmbientIce")
{
    /// <summary>Probability that the seal appears in a battle.</summary>
    private const float SealChance = 0.7f;

    /// <summary>Probability that the seal wakes up when an arrow flies past.</summary>
    private const float WakeChance = 0.8f;

    /// <summary>Distance within which an arrow can wake the seal, in world units.</summary>
    private const float HearingRange = 4;

    /// <summary>How long the seal stays awake, in seconds.</summary>
    private const float AwakeTime = 3.5f;

    /// <summary>Duration of each of the seal's belly pats, in seconds.</summary>
    private const float PatTime = 0.9f;

    /// <summary>Smoothing rate of the seal's head movement, per second. Higher values move the head faster.</summary>
    private const float HeadRate = 5;

    /// <summary>Position of the seal in the scenery, in canvas units.</summary>
    private static readonly SKPoint sealPosition = new(1220, 866);

    private float awakeUntil;

    /// <summary>How far the seal has raised its head, from 0 to 1.</summary>
    private float headLift;

    private RepeatedMovement bellyPats;

    /// <summary>The most recent arrow that came close to the seal. Each arrow has only one chance to wake the seal.</summary>
    private ArrowController? lastHeardArrow;

    protected override void OnStarted()
    {
        if (!Rnd.Chance(SealChance)) return;
        StartRoutine(ShowVisitor(
            Depth.Middle, float.PositiveInfinity,
            (paper, _) => Visitors.Seal(paper, sealPosition, State.Time, headLift, bellyPats.GetStrength(State.Time))));
        RepeatEvent(1, new(6, 14), new(8, 20), PatBelly);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (MissileCounter.Exists && MissileCounter.I.GetFirstArrow() is { } arrow) ReactTo(arrow);
        float targetLift = State.Time < awakeUntil ? 1 : 0;
        headLift += (targetLift - headLift) * (1 - MathF.Exp(-HeadRate * Time.Delta));
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Penguin);

    private void ReactTo(ArrowController arrow)
    {
        if (arrow == lastHeardArrow || Vector2.Distance(arrow.Transform.Position.XY(), ToWorldPosition(sealPosition).XY()) > HearingRange)
            return;
        lastHeardArrow = arrow;
        if (Rnd.Chance(WakeChance)) awakeUntil = State.Time + AwakeTime;
    }

    /// <summary>Coroutine that makes the seal pat its belly once or twice.</summary>
    private IEnumerator PatBelly()
    {
        bellyPats = new(State.Time, Rnd.Random(1, 3), PatTime);
        yield return Wait.Seconds(bellyPats.TotalDuration);
    }
}
