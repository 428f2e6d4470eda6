using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>A dragon passes behind the mountain; its child watches the battle.</summary>
internal sealed class VulcanBack() : BackController(PaperWorld.Volcano, "AmbientVulcan")
{
    protected override void Celebrate() => ShowJudge(JudgeKind.Dragon);
}
