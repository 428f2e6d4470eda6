using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Arrows;

/// <summary>Arrows that burst, cut or do something on their way. The left archer shoots, the right one holds a shield before him.</summary>
public sealed class ArrowheadTest
{
    private ArcherStage stage = null!;
    private Archer shooter = null!, target = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new ArcherStage();
        stage.Headless.Add<PoolController>();
        RoundCamera.I.PlayRect = new(-30, -30, 60, 60);
        (shooter, target) = (stage.Add(Side.Left), stage.Add(Side.Right, setup => setup with { Shield = 100, ShieldSize = ShieldSize.Medium }));
        target.Body.Shield!.SetActive(true, false, 0);
        target.Body.SetShieldPose(true);
        stage.Headless.Run(1);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>Their heads are at the height of a tall wall's upper, middle and lower part.</summary>
    [Test]
    public void AClusterArrowArrivesAsThree()
    {
        var wall = new SceneObject("wall") { Position = new(4, 0, 0), Layer = GameLayers.Geometry };
        wall.Add(new BoxCollider { Size = new(0.5f, 40) });
        wall.Add<StuffDamageReceiver>();
        Shoot(ArrowheadType.Cluster, new(-9, 6), 0.1f);
        AwaitRest();
        float[] heights = [.. wall.GetAllInChildren<ArrowView>().Select(static arrow => arrow.Transform.Position.Y).Order()];
        Assert.That(heights, Has.Length.EqualTo(3));
        Assert.That((heights[1] - heights[0], heights[2] - heights[1]), Is.EqualTo((0.9f, 0.9f)).Within(0.4f));
    }

    /// <summary>He stands at 10. The ground before him is near enough, but for a weaker blow.</summary>
    [TestCase(9.3f, 6, true)]
    [TestCase(8.75f, 2, true)]
    [TestCase(7.5f, 0, false)]
    public void ABombHurtsWhoeverIsNear(float place, float damage, bool hurts)
    {
        Shoot(ArrowheadType.Bomb, new(place, 3), -MathF.PI / 2);
        AwaitRest();
        Assert.That(target.Health.Max - target.Health.Current, Is.EqualTo(damage).Within(2));
        Assert.That(target.Health.Fraction < 1, Is.EqualTo(hurts));
    }

    [Test]
    public void ASwordGoesThroughShieldAndBodyAndFliesOn()
    {
        var hits = new List<DamageKind>();
        target.Body.HitReceived += (_, kind) => hits.Add(kind);
        var arrow = Shoot(ArrowheadType.Sword, new(6, 1.5f), 0);
        Assert.That(stage.Headless.RunUntil(() => !arrow.IsAlive() || arrow.GetPosition2D().X > 14, atMost: 2));
        Assert.That(arrow.IsAlive());
        Assert.That((hits, target.ShieldHealth.Current), Is.EqualTo((new[] { DamageKind.Sword }, 99)));
        arrow.Object.Destroy();
    }

    /// <summary>It holds one hit; the next one is the end of it, and of what has stuck in it.</summary>
    [TestCase(ArrowheadType.Empty, false)]
    [TestCase(ArrowheadType.Sword, true)]
    public void OnlyASwordFliesOnThroughWhatItBreaks(ArrowheadType kind, bool fliesOn)
    {
        var crate = Crate.Build(null);
        crate.Position = new(0, 8, 0);
        stage.Headless.Frames(1);
        Shoot(kind, new(-4, 8), 0);
        AwaitRest();
        var second = Shoot(kind, new(-4, 8), 0);
        stage.Headless.Run(0.5);
        Assert.That((crate.IsAlive(), second.IsAlive()), Is.EqualTo((false, fliesOn)));
        Assert.That(stage.Headless.Stage.FindAll<ArrowView>().Count(), Is.EqualTo(2), "none is gone with it");
        second.Object.Destroy();
        stage.Headless.Frames(1);
    }

    private ArrowController Shoot(ArrowheadType kind, Vector2 from, float angle)
    {
        target.Body.SetPhysicsUpdate(true);
        var level = ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.GetLevel(1)!;
        var arrow = Templates.Create(ArrowTemplates.PathOf(kind))!.Add<ArrowController>();
        arrow.Setup(ConfigProvider.GetBowParams(1), level.ArrowheadParams!, level, shooter);
        (arrow.Transform.Position, arrow.Transform.Rotation) = (new(from, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle));
        arrow.Launch(angle, 13, withSound: false);
        return arrow;
    }

    private void AwaitRest() =>
        Assert.That(stage.Headless.RunUntil(static () => ActorsCounter.I.Count == 0, atMost: 15), $"still running: {ActorsCounter.I.Names}");
}
