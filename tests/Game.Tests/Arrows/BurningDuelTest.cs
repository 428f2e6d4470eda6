using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Arrows;

public sealed class BurningDuelTest
{
    [Test]
    public void AnArcherWhoBurnsToDeathAtTheStartOfTheirTurnLoses()
    {
        using var duel = new PlayedDuel();
        var burning = duel.Shooter;
        float damage = MathF.Ceiling(burning.Health.Max * 0.6f);
        burning.AddPostEffect(new FirePostEffect(new(3, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, damage), damage));
        Assert.That(duel.Stage.RunUntil(() => burning.Body.IsReady));

        duel.Drag(new(-320, -100));
        duel.AwaitShooter(Side.Right);
        Assert.That(burning.IsDead, Is.False, "the archer has to survive until their next turn");

        duel.Drag(new(40, -320));
        Assert.That(duel.Stage.RunUntil(static () => RoundController.I.IsFinished));
        Assert.That((burning.IsDead, RoundController.I.WinnerSide, TurnController.I.CurrentLocation.Side), Is.EqualTo((true, Side.Right, Side.Left)));
    }
}
