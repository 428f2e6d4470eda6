using System.Collections;
using Kelthorn.Arrows;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Practice: the player shoots at a doll that gets up again, and has his own health back after each shot. He can only beat himself.</summary>
public sealed class TrainingStrategy(ITurnController controller) : SequentialTurnStrategy(controller)
{
    /// <summary>Seconds that the doll has to recover.</summary>
    public const float DummyTurnPause = 1.2f;

    private const float Recovery = 100;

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
        RoundController.I.GetArcherByLocation(player).RestoreHealth(Recovery);
        if (doll.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire)) Slave.Switch(doll.Location, null, null);
        yield return Wait.Seconds(DummyTurnPause);
        doll.EndTurn(skipped: false);
        SwitchTo(player);
    }
}
