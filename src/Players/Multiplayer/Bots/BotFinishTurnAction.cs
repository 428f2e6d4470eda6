using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Shoots the arrow and ends the turn. Does nothing if the archer is reacting to a hit.</summary>
public sealed class BotFinishTurnAction(Archer archer) : BotAction(archer)
{
    public override bool IsDone => true;

    public override void Begin()
    {
        if (Archer.Body.Keeper.IsReacting) return;

        if (!Archer.IsAiming)
        {
            Archer.BeginAim();
            Archer.PullAim(Archer.AimBlend, Archer.AimPower);
        }

        Archer.Notifier.Shoot(Archer.AimBlend, Archer.AimPower);
        if (MultiplayerStuff.Exists) MultiplayerStuff.I.ReplacingBotActed = true;
        Archer.EndTurn(skipped: false);
        TurnController.I.OnShotDone();
    }
}
