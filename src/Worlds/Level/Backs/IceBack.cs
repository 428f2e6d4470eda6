using System.Collections;
using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>A seal sleeps on the ice, until an arrow flies close by.</summary>
internal sealed class IceBack() : BackController(PaperWorld.Ice, "AmbientIce")
{
    private const float SealChance = 0.7f, WakeChance = 0.8f;

    /// <summary>An arrow that comes so near wakes it, for so many seconds.</summary>
    private const float HearingRange = 4, AwakeTime = 3.5f;

    private const float PatTime = 0.9f, HeadRate = 5;

    private static readonly SKPoint seal = new(1220, 866);

    private float awakeUntil, head;
    private Antics pats;
    private ArrowController? heard;

    protected override void OnStarted()
    {
        if (!Rnd.Chance(SealChance)) return;
        StartRoutine(Visitor(Depth.Middle, float.PositiveInfinity, (paper, _) => Visitors.Seal(paper, seal, Moment.Time, head, pats.At(Moment.Time))));
        Invite(1, new(6, 14), new(8, 20), Pat);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (MissileCounter.Exists && MissileCounter.I.GetFirstArrow() is { } arrow) ReactTo(arrow);
        head += ((Moment.Time < awakeUntil ? 1 : 0) - head) * (1 - MathF.Exp(-HeadRate * Time.Delta));
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Penguin);

    private void ReactTo(ArrowController arrow)
    {
        if (arrow == heard || Vector2.Distance(arrow.Transform.Position.XY(), PlaceOf(seal).XY()) > HearingRange) return;
        heard = arrow;
        if (Rnd.Chance(WakeChance)) awakeUntil = Moment.Time + AwakeTime;
    }

    /// <summary>Its belly, once or twice.</summary>
    private IEnumerator Pat()
    {
        pats = new(Moment.Time, Rnd.Random(1, 3), PatTime);
        yield return Wait.Seconds(pats.Duration);
    }
}
