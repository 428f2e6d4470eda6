using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Default input mode. The player's turn ends without a shot if time runs out.</summary>
public sealed class SimpleInputMode(ArcherInputController controller) : TurnInputMode(controller), IDebugLogger
{
    public override void OnPostEffectEnd()
    {
        this.LogDebug($"OnPostEffectEnd --  {TimeManager.Now}");
        base.OnPostEffectEnd();
    }

    public override void OnTurnTimeout() => Skip();
}
