using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Level;

public sealed class PelicanTest
{
    /// <summary>
    /// A pelican drops its fish when hit. The fish damages an archer once, or flies through archers if the pelican was hit by acid or by
    /// part of a cluster arrow. In both cases, the turn waits for the fish to land.
    /// </summary>
    [TestCase(false, ExpectedResult = 0.1f)]
    [TestCase(true, ExpectedResult = 0f)]
    public float HealthLostToAFish(bool passesArchers)
    {
        using var duel = new PlayedDuel("JungleBay");
        var archer = RoundController.I.GetArcher(Side.Right, 0);
        int otherActorCount = ActorsCounter.I.Count;
        Fish.Throw(archer.Body.Position + new Vector2(1, 1.2f), -1, 0, passesArchers);                // thrown from behind, where the archer has no shield
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(otherActorCount + 1));
        duel.Stage.Run(8);
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(otherActorCount));
        return MathF.Round((archer.Health.Max - archer.Health.Current) / archer.Health.Max, 1);
    }

    /// <summary>The authoritative client decides whether a pelican catches a fish. The opponent's client must show the same.</summary>
    [Test]
    public void APelicanCarriesTheFishThatTheOpponentsGameReports()
    {
        using var duel = new PlayedDuel("JungleBay");
        RoundController.I.SwitchMasterRole(false);
        var bird = ObstaclesController.I.Spots[0].Transporter.Obstacle!;
        bird.OnMessage("FISH", null);
        bird.TakeDamage(new(5), new(0, 0, 1, 0, 3, DamageKind.ArrowRegular), null, null);
        Assert.That(duel.Stage.Stage.Find<Fish>(), Is.Not.Null);
    }

    [Test]
    public void APelicanReappearsAfterItWasShotDown()
    {
        using var duel = new PlayedDuel("JungleBay");
        var spot = ObstaclesController.I.Spots[0];
        int otherActorCount = ActorsCounter.I.Count;
        var bird = spot.Transporter.Obstacle!;
        bird.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0, 3, DamageKind.ArrowRegular), null, null);
        Assert.That(duel.Stage.RunUntil(() => spot.Transporter.Obstacle is { IsDestroyed: false } next && next != bird, timeout: 15));
        duel.Stage.Run(5);
        Assert.That((bird.IsDestroyed, spot.IsDestroyed, ActorsCounter.I.Count), Is.EqualTo((true, false, otherActorCount)));
    }
}
