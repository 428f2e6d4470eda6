using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Background of the volcano world. After a headshot, a dragon may appear and hold up a score.</summary>
internal sealed class VulcanBack() : BackController(PaperWorld.Volcano, "AmbientVulcan")
{
    protected override void Celebrate() => ShowJudge(JudgeKind.Dragon);
}
