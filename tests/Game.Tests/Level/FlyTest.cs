using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;
using Morvek.Common;

namespace Kelthorn.Tests.Level;

public sealed class FlyTest
{
    private PlayedDuel duel = null!;

    private static BaseObstacle? FirstObstacle => ObstaclesController.I.GetObstacle(1);

    [TearDown]
    public void TearDown() => duel.Dispose();

    /// <summary>
    /// The fly sticks to the arrow, even after the arrow has landed. The spot in the level that held the fly is removed immediately, before
    /// the arrow lands.
    /// </summary>
    [Test]
    public void AnArrowCarriesASmallFlyAlongAndLosesSpeed()
    {
        duel = new("SwampFly");
        var fly = FirstObstacle!.Object;
        var arrow = ShootAt(FirstObstacle!);
        var shaft = arrow.Transform;
        float speedBefore = arrow.GetLaunchSpeed();
        Assert.That(duel.Stage.RunUntil(() => fly.Transform.Parent == shaft, timeout: 1));
        Assert.That(arrow.GetLaunchSpeed(), Is.InRange(speedBefore - 3.5f, speedBefore - 0.5f));
        Assert.That(ObstaclesController.I.Spots, Is.Empty);
        duel.Stage.Run(4);
        Assert.That((FirstObstacle, ActorsCounter.I.Count), Is.EqualTo(((BaseObstacle?)null, 0)));
        Assert.That(fly.Transform.Parent, Is.SameAs(shaft));
    }

    [Test]
    public void TheOpponentAlsoSeesAGhostArrowGetPaler()
    {
        duel = new("SwampFly");
        RoundController.I.SwitchMasterRole(false);
        var arrow = ShootAt(FirstObstacle!, ArrowheadType.Ghost);
        Assert.That(duel.Stage.RunUntil(() => arrow.Object.Get<ArrowView>()!.Strength < 1, timeout: 1));
    }

    [TestCase(DamageKind.ArrowRegular, ExpectedResult = 2)]
    [TestCase(DamageKind.Explosion, ExpectedResult = 1)]
    public int HitsNeededToKillAFatFly(DamageKind kind)
    {
        duel = new("SwampFat");
        var fly = FirstObstacle!;
        int hits = 0;
        do
        {
            fly.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0, 8, kind), null, null);
            duel.Stage.Run(3);
            hits++;
        }
        while (fly.IsAlive() && hits < 9);
        return hits;
    }

    [Test]
    public void ASwarmDeflectsAShotEquallyAtAnyFrameRate()
    {
        (Vector2 Direction, float Speed)[] results = [.. new[] { 30, 144 }.Select(framesPerSecond =>
        {
            duel?.Dispose();
            duel = new("SwampSwarm");
            RoundController.I.SetRandomSeed(Side.Left, 5);
            var arrow = ShootAt(FirstObstacle!);
            for (int i = 0; i < framesPerSecond / 2; i++) duel.Stage.Frame(1.0 / framesPerSecond);
            return (arrow.Flight.GetDirection(), arrow.GetLaunchSpeed());
        })];
        Assert.That(results[0].Speed, Is.LessThan(10).And.EqualTo(results[1].Speed).Within(0.001f));
        Assert.That(Vector2.Distance(results[0].Direction, results[1].Direction), Is.LessThan(0.02f));
    }

    /// <summary>On the opponent's client, the swarm may hover in a different place.</summary>
    [Test]
    public void TheOpponentAlsoSeesASwarmDeflectAnArrow()
    {
        duel = new("SwampSwarm");
        RoundController.I.SwitchMasterRole(false);
        var swarm = FirstObstacle!;
        var arrow = ShootAt(swarm);
        float speed = arrow.GetLaunchSpeed();
        swarm.TakeDamage(default, new() { HitPoint = swarm.Transform.Position.XY() }, arrow, null);
        swarm.Transform.Position += new Vector3(0, 3, 0);
        duel.Stage.Run(0.5);
        Assert.That(arrow.GetLaunchSpeed(), Is.LessThan(speed));
    }

    /// <summary>The level has a small fly, and a crate on a trolley that keeps moving without the crate.</summary>
    [Test]
    public void DestroyedObstaclesReappearInTraining()
    {
        duel = new("Workbench");
        for (uint id = 1; id <= 2; id++)
        {
            for (int hits = 0; hits < 2; hits++)
                ObstaclesController.I.GetObstacle(id)!.DamageReceiver.TakeDamage(new(5), default, null, null);
        }
        duel.Stage.Frame();
        Assert.That(CountObstacles(), Is.Zero);
        Assert.That(duel.Stage.RunUntil(static () => CountObstacles() == 2, timeout: 18));

        static int CountObstacles() => ObstaclesController.I.Spots.Count(static spot => spot.Transporter.Obstacle.IsAlive());
    }

    /// <summary>Shoots an arrow at an obstacle from 3 world units away, without wind.</summary>
    private ArrowController ShootAt(BaseObstacle target, ArrowheadType kind = ArrowheadType.Empty)
    {
        PlayTerms.ForceWind(0, 1);
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, RoundController.I.GetArcher(Side.Left, 0));
        arrow.Transform.Position = target.Transform.Position - new Vector3(3, 0, 0);
        arrow.Launch(0, 12, withSound: false);
        return arrow;
    }
}
