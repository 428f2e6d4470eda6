using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Tests.Arrows;

/// <summary>One arrow is shot straight ahead, to the right.</summary>
public sealed class ArrowControllerTest
{
    private static readonly CloudArrowLevel plain = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Empty)!.GetLevel(1)!;

    private HeadlessStage stage = null!;
    private Archer shooter = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        GameTemplates.Register();
        GameLayers.SetCollisions(stage.Stage.Physics);
        RoundCamera.Create().PlayRect = new(-30, -30, 60, 60);
        stage.Add<PoolController>();
        stage.Add<ShotTimerController>();
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        var round = stage.Add(new RoundController { Enabled = false });
        round.FightBeh = new Fight(round);
        round.SwitchMasterRole(true);
        shooter = Archer.Create(
            new() { Name = "", Location = new(Side.Left, 0), Health = 100, Shield = 0, ShieldSize = ShieldSize.None, BowLevel = 1, Arrows = [new(ArrowheadType.Empty, 1, -1)], Flag = FlagPicture.CreateBlank() },
            ArcherControllerKind.Input, new(-20, 0));
        ShotTimerController.I.StartShotTimer();
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [TestCase(0, ThrustBehavior.ByLogic, false, End.Sticks)]
    [TestCase(1, ThrustBehavior.ByLogic, false, End.Falls, TestName = "What can't be hurt turns it away")]
    [TestCase(1, ThrustBehavior.Always, false, End.Sticks)]
    [TestCase(0, ThrustBehavior.Never, false, End.Falls)]
    [TestCase(0, ThrustBehavior.Always, true, End.Breaks)]
    public void AnArrowEndsAsItsKindAndItsTargetWant(float prevented, ThrustBehavior behavior, bool isDestroyable, End end)
    {
        var wall = Put(GameLayers.Geometry, new StuffDamageReceiver { Prevent = prevented });
        new SceneObject("ground") { Position = new(0, -4, 0), Layer = GameLayers.Geometry }.Add(new BoxCollider { Size = new(60, 1) });
        int hits = 0, finished = 0;
        var arrow = Shoot(plain with { ThrustBehavior = behavior, IsDestroyable = isDestroyable });
        arrow.Hit += _ => hits++;
        arrow.Finished += _ => finished++;
        var shot = arrow.Object;

        Assert.That(stage.RunUntil(() => arrow.IsDestroyed, atMost: 3));
        Assert.That((hits, finished, MissileCounter.I.Count), Is.EqualTo((1, 1, 0)));
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(1), "one wants to see what it has done");
        stage.Run(plain.WaitTime + 0.05);
        Assert.That(ActorsCounter.I.Count, Is.Zero);
        var found = !shot.IsAlive() ? End.Breaks : shot.Transform.Parent == wall.Transform ? End.Sticks : shot.Position.Y < -1 ? End.Falls : End.Flies;
        Assert.That(found, Is.EqualTo(end));
    }

    [Test]
    public void WhatNobodyAnswersForStopsNoArrow()
    {
        Put(GameLayers.Geometry, receiver: null);
        var arrow = Shoot(plain);
        bool hasLeft = false;
        arrow.OutOfBounds += () => hasLeft = true;
        Assert.That(stage.RunUntil(() => hasLeft, atMost: 6));
        Assert.That(ActorsCounter.I.Count, Is.Zero, "nobody waits for it");
    }

    [Test]
    public void ASkeweredFlyFliesAlongAndStaysWhereTheArrowSticks()
    {
        var fly = Put(GameLayers.Obstacle, receiver: null, x: -14).Add(new Fly());
        fly.Object.Add<MediatorDamageReceiver>().Init(fly);
        var wall = Put(GameLayers.Geometry, new StuffDamageReceiver());
        var arrow = Shoot(plain);
        Assert.That(stage.RunUntil(() => fly.Transform.Parent == arrow.Transform, atMost: 1));
        Assert.That(stage.RunUntil(() => arrow.IsDestroyed, atMost: 3));
        Assert.That(fly.StuckIn, Is.SameAs(wall));
    }

    [Test]
    public void ATurnDoesNotWaitForAnArrowThatIsTakenAway()
    {
        var arrow = Shoot(plain);
        stage.Run(0.2);
        arrow.Object.Destroy();
        stage.Run(0.1);
        Assert.That((ActorsCounter.I.Count, MissileCounter.I.Count), Is.EqualTo((0, 0)));
    }

    private ArrowController Shoot(CloudArrowLevel level)
    {
        var arrow = Templates.Create(ArrowTemplates.PathOf(ArrowheadType.Empty))!.Add<ArrowController>();
        arrow.Setup(ConfigProvider.GetBowParams(1), level.ArrowheadParams!, level, shooter);
        arrow.Transform.Position = new(-18, 0, 0);
        arrow.Launch(0.15f, 13, withSound: false);
        return arrow;
    }

    private static SceneObject Put(int layer, DamageReceiver? receiver, float x = -8)
    {
        var wall = new SceneObject("wall") { Position = new(x, 0, 0), Layer = layer };
        wall.Add(new BoxCollider { Size = new(0.5f, 6) });
        if (receiver is not null) wall.Add(receiver);
        return wall;
    }

    public enum End { Sticks, Falls, Breaks, Flies }

    private sealed class Fight(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }

    private sealed class Fly : BaseObstacle, IPenetrable
    {
        public SceneObject? StuckIn { get; private set; }

        public override BitMask AcceptedDamageKinds => new(true);

        public override bool DestroysArrow => false;

        public override bool StopsArrow => false;

        public override HitSurfaceType Surface => HitSurfaceType.Weak;

        public override float TakeDamage(Damage damage, DamageData data, ArrowController? arrow, PostEffect? effect) => damage.Base;

        public override void OnArrowHit(ArrowController arrow) { }

        public override void SetIgnoreRaycast(bool on) { }

        public void OnPenetrated(Hit hit) => StuckIn = hit.Collider!.Object;

        public void ApplyPenetration(Transform target, Vector2 point) { }
    }
}
