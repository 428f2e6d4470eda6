using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Background of the swamp world, with a crow on a dead tree and a monster that sometimes surfaces in the lake.</summary>
internal sealed class SwampBack() : BackController(PaperWorld.Swamp, "AmbientSwamp")
{
    /// <summary>Duration of each of the crow's hops or caws, in seconds.</summary>
    private const float CrowMoveTime = 0.7f;

    /// <summary>Position of the crow's branch in the scenery, in canvas units.</summary>
    private static readonly SKPoint branchPosition = new(814, 661);

    private RepeatedMovement crowMovement;

    /// <summary>Whether the crow is hopping rather than cawing.</summary>
    private bool isHopping;

    protected override void OnStarted()
    {
        StartRoutine(ShowVisitor(
            Depth.Landmark, float.PositiveInfinity,
            (paper, _) => Visitors.Crow(paper, branchPosition, State.Time, crowMovement.GetStrength(State.Time), isHopping)));
        RepeatEvent(1, new(4, 12), new(5, 15), MoveCrow);
        RepeatEvent(0.5f, new(12, 40), new(40, 80), ShowLakeMonster);
    }

    protected override void Celebrate() => ShowJudge(JudgeKind.Monster);

    /// <summary>Coroutine that makes the crow hop or caw one to three times.</summary>
    private IEnumerator MoveCrow()
    {
        crowMovement = new(State.Time, Rnd.Random(1, 4), CrowMoveTime);
        isHopping = Rnd.Chance(0.5f);
        yield return Wait.Seconds(crowMovement.TotalDuration);
    }

    private IEnumerator ShowLakeMonster()
    {
        var position = new SKPoint(Rnd.Random(700f, 1300), 890);
        return ShowVisitor(Depth.Middle, 6, (paper, progress) => Visitors.LakeMonster(paper, position, progress));
    }
}
