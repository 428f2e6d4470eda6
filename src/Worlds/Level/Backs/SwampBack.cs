using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Background of the swamp world, with a crow on a dead tree and a monster in the lake.</summary>
internal sealed class SwampBack() : BackController(PaperWorld.Swamp, "AmbientSwamp")
{
    /// <summary>Duration of one hop or caw, in seconds.</summary>
    private const float ActTime = 0.7f;

    /// <summary>Position of the crow's branch on the scenery's canvas.</summary>
    private static readonly SKPoint branch = new(814, 661);

    private Antics antics;

    /// <summary>Whether the crow hops rather than caws.</summary>
    private bool hops;

    protected override void OnStarted()
    {
        StartRoutine(Visitor(
            Depth.Landmark, float.PositiveInfinity,
            (paper, _) => Visitors.Crow(paper, branch, Moment.Time, antics.At(Moment.Time), hops)));
        Invite(1, new(4, 12), new(5, 15), CrowActs);
        Invite(0.5f, new(12, 40), new(40, 80), LakeMonster);
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Monster);

    /// <summary>Makes the crow hop or caw a few times.</summary>
    private IEnumerator CrowActs()
    {
        antics = new(Moment.Time, Rnd.Random(1, 4), ActTime);
        hops = Rnd.Chance(0.5f);
        yield return Wait.Seconds(antics.Duration);
    }

    private IEnumerator LakeMonster()
    {
        var place = new SKPoint(Rnd.Random(700f, 1300), 890);
        return Visitor(Depth.Middle, 6, (paper, part) => Visitors.LakeMonster(paper, place, part));
    }
}
