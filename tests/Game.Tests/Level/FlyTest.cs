using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Level;

public sealed class FlyTest
{
    private PlayedDuel duel = null!;

    private static BaseObstacle? First => ObstaclesController.I.GetObstacle(1);

    [TearDown]
    public void TearDown() => duel.Dispose();

    /// <summary>The fly's spot disappears as soon as the fly is hit. The fly itself stays in the place where the arrow lands.</summary>
    [Test]
    public void AnArrowTakesASmallFlyAlongAndIsSlowerFromThenOn()
    {
        duel = new("SwampFly");
        var fly = First!.Object;
        var arrow = ShootAt(First!);
        float before = arrow.GetLaunchSpeed();
        Assert.That(duel.Stage.RunUntil(() => fly.Transform.Parent == arrow.Transform, atMost: 1));
        Assert.That(arrow.GetLaunchSpeed(), Is.InRange(before - 3.5f, before - 0.5f));
        Assert.That(ObstaclesController.I.Spots, Is.Empty);
        duel.Stage.Run(4);
        Assert.That((First, ActorsCounter.I.Count), Is.EqualTo(((BaseObstacle?)null, 0)));
    }

    [TestCase(DamageKind.ArrowRegular, ExpectedResult = 2)]
    [TestCase(DamageKind.Explosion, ExpectedResult = 1)]
    public int AFatFlyIsFelledBy(DamageKind kind)
    {
        duel = new("SwampFat");
        var fly = First!;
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
    public void ASwarmBendsTheSameShotInTheSameWay()
    {
        (Vector2 Direction, float Speed)[] ends = [.. new[] { 30, 144 }.Select(frames =>
        {
            duel?.Dispose();
            duel = new("SwampSwarm");
            RoundController.I.SetRandomSeed(Side.Left, 5);
            var arrow = ShootAt(First!);
            for (int i = 0; i < frames / 2; i++) duel.Stage.Frame(1.0 / frames);
            return (arrow.Flight.GetDirection(), arrow.GetLaunchSpeed());
        })];
        Assert.That(ends[0].Speed, Is.LessThan(10).And.EqualTo(ends[1].Speed).Within(0.001f));
        Assert.That(Vector2.Distance(ends[0].Direction, ends[1].Direction), Is.LessThan(0.02f));
    }

    /// <summary>The level has a crate on a trolley, which keeps moving without the crate, and a small fly.</summary>
    [Test]
    public void WhatIsShotDownInPracticeComesBack()
    {
        duel = new("Workbench");
        for (uint id = 1; id <= 2; id++)
        {
            for (int hits = 0; hits < 2; hits++)
                ObstaclesController.I.GetObstacle(id)!.DamageReceiver.TakeDamage(new(5), default, null, null);
        }
        duel.Stage.Frame();
        Assert.That(CountThem(), Is.Zero);
        Assert.That(duel.Stage.RunUntil(static () => CountThem() == 2, atMost: 18));

        static int CountThem() => ObstaclesController.I.Spots.Count(static spot => spot.Transporter.Obstacle.IsAlive());
    }

    /// <summary>Shoots a plain arrow at an obstacle from 3 world units away, without wind.</summary>
    private ArrowController ShootAt(BaseObstacle target)
    {
        PlayTerms.ForceWind(0, 1);
        var arrow = ArrowFactory.Create(ArrowheadType.Empty, level: 1, bowLevel: 1, RoundController.I.GetArcher(Side.Left, 0));
        arrow.Transform.Position = target.Transform.Position - new Vector3(3, 0, 0);
        arrow.Launch(0, 12, withSound: false);
        return arrow;
    }
}
