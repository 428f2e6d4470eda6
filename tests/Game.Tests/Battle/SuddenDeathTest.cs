using Kelthorn.Battle;

namespace Kelthorn.Tests.Battle;

/// <summary>An archer can be killed at any time, for example by a falling bird. The duel must always end.</summary>
public sealed class SuddenDeathTest
{
    public enum Moment
    {
        DuringTheTurn,
        TheCameraLeaves,
        TheCameraHasArrived,
        TheTurnBegins,
    }

    [Test]
    public void TheDuelEnds([Values] Moment moment, [Values(Side.Left, Side.Right)] Side victimSide)
    {
        using var duel = new PlayedDuel("Birds");
        var victim = RoundController.I.GetArcher(victimSide, 0);
        int turns = TurnController.I.TurnCount;
        if (moment != Moment.DuringTheTurn) TurnController.I.NextTurn();

        bool hasCome = moment switch
        {
            Moment.TheCameraHasArrived => duel.Stage.RunUntil(() => TurnController.I.IsAboutToStart),
            Moment.TheTurnBegins => duel.Stage.RunUntil(() => TurnController.I.TurnCount > turns),
            _ => true,
        };
        Assert.That(hasCome, "the chosen moment has come");

        victim.Notifier.DealDamage(999, new() { Source = DamageKind.Bird }, BodyPart.None, -1);
        Assert.That(duel.Stage.RunUntil(() => RoundController.I.IsFinished, timeout: 90), "the duel has ended");
        Assert.That(RoundController.I.WinnerSide, Is.EqualTo(victimSide.Opposite()));
    }
}
