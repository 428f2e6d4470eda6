using Kelthorn.Battle;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Level;

public sealed class FireballTest
{
    /// <summary>
    /// Two hits at the same time must burst the fireball only once. When it reappears, its shards must no longer hold up the turn.
    /// </summary>
    [Test]
    public void AFireballBurstsOnceAndReappears()
    {
        using var duel = new PlayedDuel("VulcanFireball");
        var ball = ObstaclesController.I.Spots[0].Transporter.Obstacle!;
        int shardCount = ball.GetStartData()!.FromBytes<FireballData>().Shards;
        int otherActorCount = ActorsCounter.I.Count;
        for (int i = 0; i < 2; i++) ball.DamageReceiver.TakeDamage(new(5), default, null, null);
        Assert.That((ActorsCounter.I.Count - otherActorCount, ball.Object.IsActive), Is.EqualTo((shardCount, false)));
        Assert.That(duel.Stage.RunUntil(() => ball.Object.IsActive, timeout: 12.1));
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(otherActorCount));
    }
}
