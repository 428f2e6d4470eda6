using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>A crow on a dead tree, and what sleeps in the lake.</summary>
internal sealed class SwampBack() : BackController(PaperWorld.Swamp, "AmbientSwamp")
{
    private const float ActTime = 0.7f;

    private static readonly SKPoint branch = new(814, 661);

    private Antics antics;
    private bool hops;

    protected override void OnStarted()
    {
        StartRoutine(Visitor(Depth.Landmark, float.PositiveInfinity, (paper, _) => Visitors.Crow(paper, branch, Moment.Time, antics.At(Moment.Time), hops)));
        Invite(1, new(4, 12), new(5, 15), CrowActs);
        Invite(0.5f, new(12, 40), new(40, 80), LakeMonster);
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Monster);

    private IEnumerator CrowActs()
    {
        (antics, hops) = (new(Moment.Time, Rnd.Random(1, 4), ActTime), Rnd.Chance(0.5f));
        yield return Wait.Seconds(antics.Duration);
    }

    private IEnumerator LakeMonster()
    {
        var place = new SKPoint(Rnd.Random(700f, 1300), 890);
        return Visitor(Depth.Middle, 6, (paper, part) => Visitors.LakeMonster(paper, place, part));
    }
}
