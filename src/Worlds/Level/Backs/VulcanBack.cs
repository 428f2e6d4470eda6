using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Background of the volcano world.</summary>
internal sealed class VulcanBack() : BackController(PaperWorld.Volcano, "AmbientVulcan")
{
    protected override void Celebrate() => ShowJudge(JudgeKind.Dragon);
}
