using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Turn strategy for a tutorial battle against the training dummy. Only the player has turns.</summary>
public sealed class DollStrategy(ITurnController controller) : SequentialTurnStrategy(controller)
{
    private Location player;

    public override Location CurrentLocation => player;

    public override void BeginFirstTurn(Location first) => SwitchTo(player = first);

    protected override void OnActorsEnd()
    {
        this.LogDebug("OnActorsEnd");
        if (RoundController.I.IsEnded) Slave.OnFinal(RoundController.I.WinnerSide, "", showText: true);
        else SwitchTo(player = new(Side.Left, 0));
    }
}
