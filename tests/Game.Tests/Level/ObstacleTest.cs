using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;

namespace Kelthorn.Tests.Level;

public sealed class ObstacleTest
{
    private HeadlessStage stage = null!;

    private static ObstaclesController Obstacles => ObstaclesController.I;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        GameTemplates.Register();
        stage.Add<RoundController>(static round => round.Enabled = false).SwitchMasterRole(true);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>Both clients must use the same ID for the same obstacle.</summary>
    [Test]
    public void ObstaclesAreNumberedInTheOrderOfTheLayouts()
    {
        Obstacles.BuildFromParams([new("Birds"), new("TwoCrates"), new("Crate")]);
        Assert.That(Obstacles.GetStartObstData().Select(static d => d.ID), Is.EqualTo(new uint[] { 1, 2, 3 }));
        Assert.That(Obstacles.Spots.Select(static s => s.Index), Is.EqualTo(new[] { 0, 1, 2 }));
        Assert.That(
            (Obstacles.GetObstacle(3)!.Transform.Position.X, Obstacles.Names.GetName(3), Obstacles.Names.GetName(9)),
            Is.EqualTo((0f, "Crate", "Not Found")));
    }

    [Test]
    public void ABrokenCrateRemovesItsSpotUnlessTheSpotIsPermanent()
    {
        Obstacles.BuildFromParams([new("TwoCrates")]);
        Obstacles.Spots[1].StaysWhenEmpty = true;
        foreach (uint id in (ReadOnlySpan<uint>)[1, 2])
        {
            var crate = Obstacles.GetObstacle(id)!;
            Hit(crate);
            stage.Frame();
            Assert.That(crate.IsAlive(), "the first hit only damages the crate");
            Hit(crate);
            stage.Frame();
            Assert.That((crate.IsAlive(), Obstacles.GetObstacle(id)), Is.EqualTo((false, (BaseObstacle?)null)));
        }

        Assert.That(Obstacles.Spots, Has.Count.EqualTo(1));
        Obstacles.RespawnAll();
        Assert.That(Obstacles.GetObstacle(3), Is.Not.Null);
    }

    /// <summary>The messages for a broken crate and for its replacement can reach this client in the same frame.</summary>
    [Test]
    public void ACrateCanRespawnInTheFrameInWhichItBreaks()
    {
        Obstacles.BuildFromParams([new("TwoCrates")]);
        var spot = Obstacles.Spots[0];
        spot.StaysWhenEmpty = true;
        for (int hits = 0; hits < 2; hits++) Hit(Obstacles.GetObstacle(1)!);
        spot.RespawnLocal();
        stage.Frame();
        Assert.That((Obstacles.GetObstacle(1), Obstacles.GetObstacle(3)?.Spot), Is.EqualTo(((BaseObstacle?)null, spot)));
    }

    [TestCase(DamageKind.Explosion, ExpectedResult = 1)]
    [TestCase(DamageKind.Ice, ExpectedResult = 5)]
    [TestCase(DamageKind.Fire, ExpectedResult = 0)]
    public int HitsNeededToDestroyAnObstacle(DamageKind kind)
    {
        var logic = stage.Add(new ObstacleDestroyLogic
        {
            MinHealth = 5,
            MaxHealth = 5,
            DamageValues = new Dictionary<DamageKind, int> { [DamageKind.Explosion] = 9, [DamageKind.Fire] = 0 },
        });
        for (int hits = 1; hits < 20; hits++)
            if (logic.TakeDamage(kind)) return hits;
        return 0;
    }

    [Test]
    public void AnObstacleFollowsAMovingTarget()
    {
        Obstacles.BuildFromParams([new("Crate")]);
        var crate = Obstacles.GetObstacle(1)!;
        var target = new SceneObject("goal") { Position = new(9, 3, 0) };
        int arrivalCount = 0;
        var start = crate.Transform.Position;
        crate.StartRoutine(crate.MoveTo(target.Transform, 4, () => arrivalCount++));
        stage.Run(0.4);
        Assert.That(Vector3.Distance(crate.Transform.Position, start), Is.EqualTo(4).Within(0.3f));
        target.Position = new(-9, 3, 0);
        stage.Run(4);
        Assert.That((crate.Transform.Position, arrivalCount), Is.EqualTo((target.Position, 1)));
    }

    private static void Hit(BaseObstacle crate) => crate.DamageReceiver.TakeDamage(new(10), default, null, null);
}
