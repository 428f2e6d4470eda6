using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Background of the volcano world. A dragon crosses the sky on different routes. After a headshot, another one may appear and hold up a
/// score.
/// </summary>
internal sealed class VulcanBack() : BackController(PaperWorld.Volcano, "AmbientVulcan")
{
    protected override void OnStarted() => State = State with { Seed = Rnd.Random(0, 1000) };

    protected override void Celebrate() => ShowJudge(JudgeKind.Dragon);
}
