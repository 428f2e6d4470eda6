using System.Collections;
using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>
/// Turn strategy for practice against the training dummy. Only the player shoots, and the dummy always gets up again. The round only ends
/// if the player dies.
/// </summary>
public sealed class TrainingStrategy(ITurnController controller) : SequentialTurnStrategy(controller)
{
    /// <summary>Time that the training dummy needs to recover after each shot, in seconds.</summary>
    public const float DummyTurnPause = 1.2f;

    /// <summary>Health that the player regains after each shot.</summary>
    private const float HealthPerShot = 100;

    private Location player;

    public override Location CurrentLocation => player;

    public override void BeginFirstTurn(Location first) => SwitchTo(player = first);

    protected override void OnActorsEnd()
    {
        var round = RoundController.I;
        if (round.IsEnded && round.WinnerSide != player.Side) Slave.OnFinal(round.WinnerSide, "", showText: true);
        else Slave.StartRoutine(Continue());
    }

    private IEnumerator Continue()
    {
        var doll = RoundController.I.GetOpponentArcher();
        RoundController.I.GetArcherByLocation(player).RestoreHealth(HealthPerShot);
        bool isBeingHurt = doll.PostEffects.Any(static effect => effect is DamageOverTimePostEffect);
        if (isBeingHurt) Slave.Switch(doll.Location, null, null);
        yield return Wait.Seconds(DummyTurnPause);
        doll.EndTurn(skipped: false);
        SwitchTo(player);
    }
}
