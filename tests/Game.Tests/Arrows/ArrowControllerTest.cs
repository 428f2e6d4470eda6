using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Tests.Arrows;

/// <summary>Tests the flight and the impact of arrows. Most tests shoot an arrow to the right, at a wall.</summary>
public sealed class ArrowControllerTest
{
    private static readonly CloudArrowLevel plain = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Empty)!.GetLevel(1)!;

    private ShootingRange range = null!;

    private HeadlessStage Stage => range.Stage;

    [SetUp]
    public void SetUp() => range = new ShootingRange();

    [TearDown]
    public void TearDown() => range.Dispose();

    [TestCase(0, ThrustBehavior.ByLogic, false, End.Sticks)]
    [TestCase(1, ThrustBehavior.ByLogic, false, End.Falls, TestName = "Arrows bounce off objects that they can't damage")]
    [TestCase(1, ThrustBehavior.Always, false, End.Sticks)]
    [TestCase(0, ThrustBehavior.Never, false, End.Falls)]
    [TestCase(0, ThrustBehavior.Always, true, End.Breaks)]
    public void TheArrowAndItsTargetDecideHowTheFlightEnds(float blockedFraction, ThrustBehavior behavior, bool isDestroyable, End end)
    {
        var wall = AddTarget(GameLayers.Geometry, new StuffDamageReceiver { BlockedFraction = blockedFraction });
        new SceneObject("ground") { Position = new(0, -4, 0), Layer = GameLayers.Geometry }.Add(new BoxCollider { Size = new(60, 1) });
        int hits = 0, finished = 0;
        var arrow = Shoot(plain with { ThrustBehavior = behavior, IsDestroyable = isDestroyable });
        arrow.Hit += _ => hits++;
        arrow.Finished += _ => finished++;
        var shot = arrow.Object;

        Assert.That(Stage.RunUntil(() => arrow.IsDestroyed, timeout: 3));
        Assert.That((hits, finished, MissileCounter.I.Count), Is.EqualTo((1, 1, 0)));
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(1), "the turn waits until players have seen the hit");
        Stage.Run(plain.WaitTime + 0.05);
        Assert.That(ActorsCounter.I.Count, Is.Zero);
        Assert.That(FindEnd(), Is.EqualTo(end));

        End FindEnd()
        {
            if (!shot.IsAlive()) return End.Breaks;
            if (shot.Transform.Parent == wall.Transform) return End.Sticks;
            return shot.Position.Y < -1 ? End.Falls : End.Flies;
        }
    }

    [Test]
    public void ASlowArrowGlancesOff()
    {
        AddTarget(GameLayers.Geometry, new StuffDamageReceiver());
        var arrow = Shoot(plain, x: -10, speed: 4);
        string events = "";
        arrow.Hit += _ => events += "hit";
        arrow.Glance += _ => events += "glance";
        var shot = arrow.Object;
        Assert.That(Stage.RunUntil(() => arrow.IsDestroyed, timeout: 3));
        Assert.That((events, shot.Transform.Parent), Is.EqualTo(("glance", (Transform?)null)));
    }

    /// <summary>The opponent's client isn't told what the shaft has touched.</summary>
    [TestCase(true)]
    [TestCase(false, TestName = "An arrow that has only grazed something flies on")]
    public void TheOpponentAlsoSeesWhichWayAnArrowBouncesOff(bool isWallInTheWay)
    {
        var arrow = Shoot(plain);
        Stage.Run(0.2);
        if (isWallInTheWay) AddTarget(GameLayers.Geometry, new StuffDamageReceiver(), arrow.GetPosition2D().X + 0.5f);
        arrow.Deflect();
        Assert.That(arrow.Get<Body>()!.Velocity.X < 0, Is.EqualTo(isWallInTheWay));
    }

    [Test]
    public void AnObjectWithoutADamageReceiverStopsNoArrow()
    {
        AddTarget(GameLayers.Geometry, receiver: null);
        var arrow = Shoot(plain);
        bool hasLeft = false;
        arrow.OutOfBounds += () => hasLeft = true;
        Assert.That(Stage.RunUntil(() => hasLeft, timeout: 6));
        Assert.That(ActorsCounter.I.Count, Is.Zero, "the turn doesn't wait for the arrow");
    }

    [Test]
    public void ASkeweredFlyStaysOnTheArrow()
    {
        var fly = AddTarget(GameLayers.Obstacle, receiver: null, x: -14).Add(new Fly());
        fly.Object.Add<MediatorDamageReceiver>().Init(fly);
        var wall = AddTarget(GameLayers.Geometry, new StuffDamageReceiver());
        var arrow = Shoot(plain);
        Assert.That(Stage.RunUntil(() => fly.Transform.Parent == arrow.Transform, timeout: 1));
        Assert.That(Stage.RunUntil(() => arrow.IsDestroyed, timeout: 3));
        Assert.That(fly.StuckIn, Is.SameAs(wall));
    }

    /// <summary>Each obstacle that the arrow flies through reduces its damage by a fifth of the full damage, rounded up.</summary>
    [Test]
    public void AGhostArrowLosesDamageWithEachObstacle()
    {
        foreach (float x in (ReadOnlySpan<float>)[-14, -13.9f]) // the arrow passes both in one fixed step
        {
            var fly = AddTarget(GameLayers.Obstacle, receiver: null, x).Add(new Fly());
            fly.Object.Add<MediatorDamageReceiver>().Init(fly);
            // A second hit box for the same fly.
            AddTarget(GameLayers.Obstacle, new MediatorDamageReceiver(), x + 1).Get<MediatorDamageReceiver>()!.Init(fly);
        }

        var wall = new DamageRecorder();
        AddTarget(GameLayers.Geometry, wall);
        var arrow = Shoot(ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Ghost)!.GetLevel(1)!);
        Assert.That(Stage.RunUntil(() => arrow.IsDestroyed, timeout: 3));
        Assert.That(wall.TotalDamage, Is.EqualTo(21 - 2 * 5));
    }

    /// <summary>The arrow reaches both in the same fixed step.</summary>
    [TestCase(ArrowheadType.Empty)]
    [TestCase(ArrowheadType.Ghost)]
    public void AnArrowHitsAWallRightBehindABonus(ArrowheadType kind)
    {
        var wall = new DamageRecorder();
        AddTarget(GameLayers.Obstacle, new DamageRecorder { IsSoft = true });
        AddTarget(GameLayers.Geometry, wall, x: -7.99f);
        var arrow = Shoot(ConfigProvider.GetCloudArrowConfig().GetArrowType(kind)!.GetLevel(1)!);
        Assert.That(Stage.RunUntil(() => arrow.IsDestroyed, timeout: 3));
        Assert.That(wall.TotalDamage, Is.Positive);
    }

    [Test]
    public void ATurnDoesNotWaitForADestroyedArrow()
    {
        var arrow = Shoot(plain);
        Stage.Run(0.2);
        arrow.Object.Destroy();
        Stage.Run(0.1);
        Assert.That((ActorsCounter.I.Count, MissileCounter.I.Count), Is.EqualTo((0, 0)));
    }

    /// <summary>Bots use these positions to calculate their shots.</summary>
    [Test]
    public void ArrowsLieOnTheBowAtTheConfiguredPositions()
    {
        var archer = range.Shooter;
        var points = SettingsProvider.GetAimPoints().Points;
        archer.BeginAim();
        for (int i = points.Count / 2; i < points.Count; i += 2)
        {
            archer.PullAim(i / (points.Count - 1f), 1);
            Stage.Run(1);
            Assert.That(Vector2.Distance(archer.Body.ArrowPosition.XY() - archer.Body.Position, points[i]), Is.LessThan(0.02f), $"{i}");
        }
    }

    private ArrowController Shoot(CloudArrowLevel level, float x = -18, float speed = 13)
    {
        var arrow = Templates.Create(ArrowTemplates.PathOf(ArrowheadType.Empty))!.Add<ArrowController>();
        arrow.Setup(ConfigProvider.GetBowParams(1), level.ArrowheadParams!, level, range.Shooter);
        arrow.Transform.Position = new(x, 0, 0);
        arrow.Launch(0.15f, speed, withSound: false);
        return arrow;
    }

    private static SceneObject AddTarget(int layer, DamageReceiver? receiver, float x = -8)
    {
        var wall = new SceneObject("wall") { Position = new(x, 0, 0), Layer = layer };
        wall.Add(new BoxCollider { Size = new(0.5f, 6) });
        if (receiver is not null) wall.Add(receiver);
        return wall;
    }

    public enum End { Sticks, Falls, Breaks, Flies }

    private sealed class DamageRecorder : DamageReceiver
    {
        public float TotalDamage { get; private set; }

        /// <summary>Whether arrows fly through the object, as through a bonus.</summary>
        public bool IsSoft { get; init; }

        public override HitSurfaceType Surface => IsSoft ? HitSurfaceType.Soft : HitSurfaceType.Resistant;

        protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => TotalDamage += amount.Base;
    }

    private sealed class Fly : BaseObstacle, IPenetrable
    {
        public SceneObject? StuckIn { get; private set; }

        public override BitMask AcceptedDamageKinds => new(true);

        public override bool DestroysArrow => false;

        public override bool StopsArrow => false;

        public override HitSurfaceType Surface => HitSurfaceType.Weak;

        public override HitTargetType? TargetType => HitTargetType.SimpleFly;

        public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => damage.Base;

        public override void OnArrowHit(ArrowController arrow) { }

        public override void SetIgnoreRaycast(bool on) { }

        public void OnPenetrated(Hit hit) => StuckIn = hit.Collider!.Object;

        public void ApplyPenetration(Transform target, Vector2 point) { }
    }
}
