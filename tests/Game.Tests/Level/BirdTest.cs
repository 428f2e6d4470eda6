using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Tests.Battle;
using SkiaSharp;

namespace Kelthorn.Tests.Level;

public sealed class BirdTest
{
    private PlayedDuel duel = null!;

    private static BirdsController Birds => BirdsController.I;

    [SetUp]
    public void SetUp() => duel = new("Birds");

    [TearDown]
    public void TearDown() => duel.Dispose();

    /// <summary>The start height determines the kind of bird.</summary>
    [TestCase(8.5f, TestName = "A bird with a stone hurts an archer once and the turn waits")]
    [TestCase(8.51f, TestName = "A round bird hurts an archer once and the turn waits")]
    public void AFallingBirdHurtsAnArcherOnceAndTheTurnWaits(float height)
    {
        var archer = duel.Shooter;
        float health = archer.Health.Max - MathF.Round(0.08f * archer.Health.Max);
        var bird = Birds.DropNewBird(new(archer.Body.Position.X, height));
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(1));
        duel.Stage.Run(3);
        Assert.That((archer.Health.Current, ActorsCounter.I.Count), Is.EqualTo((health, 0)));
        Assert.That(duel.Stage.RunUntil(() => Birds.GetBird(bird.Id) is null, timeout: 17), "the bird sinks into the ground");
        Assert.That(archer.Health.Current, Is.EqualTo(health));
    }

    /// <summary>When a turn starts, each archer's health must be the same on both clients.</summary>
    [Test]
    public void NothingHurtsAnArcherBetweenTurns()
    {
        var archer = duel.Shooter;
        TurnController.I.OnCamFinishMoving(archer.Location);
        GameUtils.GetDamageTarget(archer.Body.Stuff.GetPartReceiver(0)!.Get<Collider>()!)!.TakeHit(new(10), new() { Source = DamageKind.AcidClot }, null, null);
        Birds.DropNewBird(new(archer.Body.Position.X, 8.5f));
        duel.Stage.Run(3);
        Assert.That(archer.Health.Current, Is.EqualTo(archer.Health.Max));
    }

    [Test]
    public void BirdsKeepComingButNeverMoreThanTwoAtATime()
    {
        HashSet<uint> seenIds = [];
        for (int i = 0; i < 1000; i++)
        {
            duel.Stage.Run(0.1);
            Bird[] flying = [.. BirdsController.GetPosData().Select(static bird => Birds.GetBird(bird.ID)!)];
            Assert.That(flying, Has.Length.LessThan(3));
            Assert.That(flying.Select(static bird => bird.Transform.Position.Y), Is.All.InRange(8f, 10f));
            seenIds.UnionWith(flying.Select(static bird => bird.Id));
        }
        Assert.That(seenIds, Has.Count.InRange(5, 13));
    }

    [Test]
    public void AReturningBirdNoLongerBurns()
    {
        var bird = Birds.Launch(Side.Left, 50, new(0, 9));
        bird.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0, 1, DamageKind.Fire), null, null);
        bird.Explode();
        Assert.That(Birds.Launch(Side.Left, 50, new(0, 9)), Is.SameAs(bird));

        bool burns = false;
        using var picture = Paper.Render(PaperWorld.Camp, paper => bird.Get<VisualReactor>()!.Draw(paper, GetOutline, static () => { }), 100, 100);
        Assert.That(burns, Is.False);

        SKPath GetOutline()                                 // only called if there are flames to draw
        {
            burns = true;
            return Shape.Disc(default, 10);
        }
    }

    /// <summary>An explosion leaves only feathers, even if the bird is already falling.</summary>
    [Test]
    public void AnExplosionRemovesABirdImmediately()
    {
        var bird = Birds.DropNewBird(new(0, 9));
        bird.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0, 8, DamageKind.Explosion), null, null);
        Assert.That((Birds.GetBird(bird.Id), ActorsCounter.I.Count), Is.EqualTo(((Bird?)null, 0)));
    }
}
