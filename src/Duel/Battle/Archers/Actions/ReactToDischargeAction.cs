using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Reaction to an electric discharge. If a bot controls the archer, the bot continues its turn afterwards.</summary>
public sealed class ReactToDischargeAction(ArcherBody body) : ArcherAction(body), IDebugLogger
{
    public override int Priority => 60;

    public override void Begin(ActionKeeper keeper)
    {
        this.LogDebug($"ReactToDischargeAction -- Begin {TimeManager.Now}");
        Body.PlayElectroHit();
        Play("electro");
    }

    public override void End(bool interrupted)
    {
        this.LogDebug($"ReactToDischargeAction -- End {interrupted} {TimeManager.Now}");
        Archer.ResumeBot();
    }
}
