using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Tests.Battle;
using Morvek.Common;

namespace Kelthorn.Tests.Arrows;

/// <summary>Tests the special effects of arrows. The left archer shoots, and the right one holds a shield in front of the body.</summary>
public sealed class ArrowheadTest
{
    private ArcherStage stage = null!;
    private Archer shooter = null!, target = null!;

    [SetUp]
    public void SetUp()
    {
        Rnd.Seed(1);
        stage = new ArcherStage();
        stage.Headless.Add<PoolController>();
        RoundCamera.I.PlayRect = new(-30, -30, 60, 60);
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        PlayTerms.ForceWind(0, 1);
        shooter = stage.Add(Side.Left);
        target = stage.Add(Side.Right, setup => setup with { Shield = 100, ShieldSize = ShieldSize.Medium });
        target.Body.Shield!.SetActive(true, false, 0);
        target.Body.SetShieldPose(true);
        stage.Headless.Run(1);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>The wall is high enough to stop all three arrows.</summary>
    [Test]
    public void AClusterArrowSplitsIntoThree()
    {
        var wall = new SceneObject("wall") { Position = new(4, 0, 0), Layer = GameLayers.Geometry };
        wall.Add(new BoxCollider { Size = new(0.5f, 40) });
        wall.Add<StuffDamageReceiver>();
        Shoot(ArrowheadType.Cluster, new(-9, 6), 0.1f);
        AwaitActors();
        float[] heights = [.. wall.GetAllInChildren<ArrowView>().Select(static arrow => arrow.Transform.Position.Y).Order()];
        Assert.That(heights, Has.Length.EqualTo(3));
        Assert.That((heights[1] - heights[0], heights[2] - heights[1]), Is.EqualTo((0.9f, 0.9f)).Within(0.4f));
    }

    /// <summary>The target stands at x = 10. The damage decreases with distance.</summary>
    [TestCase(9.3f, 6, true)]
    [TestCase(8.75f, 2, true)]
    [TestCase(7.5f, 0, false)]
    public void ABombDamagesNearbyArchers(float impactX, float damage, bool isHurt)
    {
        Shoot(ArrowheadType.Bomb, new(impactX, 3), -MathF.PI / 2);
        AwaitActors();
        Assert.That(target.Health.Max - target.Health.Current, Is.EqualTo(damage).Within(2));
        Assert.That(target.Health.Fraction < 1, Is.EqualTo(isHurt));
    }

    [Test]
    public void ASwordArrowFliesThroughShieldAndBody()
    {
        var hits = new List<DamageKind>();
        target.Body.HitReceived += (_, kind) => hits.Add(kind);
        var arrow = Shoot(ArrowheadType.Sword, new(6, 1.5f), 0);
        Assert.That(stage.Headless.RunUntil(() => !arrow.IsAlive() || arrow.GetPosition2D().X > 14, timeout: 2));
        Assert.That(arrow.IsAlive());
        Assert.That((hits, target.ShieldHealth.Current), Is.EqualTo((new[] { DamageKind.Sword }, 99)));
        arrow.Object.Destroy();
    }

    /// <summary>The crate cracks on the first hit and breaks on the second.</summary>
    [TestCase(ArrowheadType.Empty, false)]
    [TestCase(ArrowheadType.Sword, true)]
    public void OnlyASwordArrowFliesThroughACrateThatItBreaks(ArrowheadType kind, bool fliesOn)
    {
        var crate = Crate.Build(null);
        crate.Position = new(0, 8, 0);
        stage.Headless.Frames(1);
        Shoot(kind, new(-4, 8), 0);
        AwaitActors();
        var second = Shoot(kind, new(-4, 8), 0);
        stage.Headless.Run(0.5);
        Assert.That((crate.IsAlive(), second.IsAlive()), Is.EqualTo((false, fliesOn)));
        Assert.That(stage.Headless.Stage.FindAll<ArrowView>().Count(), Is.EqualTo(2), "both arrows are still visible");
        second.Object.Destroy();
        stage.Headless.Frames(1);
    }

    /// <summary>
    /// The arrow falls straight down, and the target stands at x = 10. Each of a laser's two beams can hit the target once. A shard arrow's
    /// needles fly less than two units.
    /// </summary>
    [TestCase(ArrowheadType.Laser, 7.5f, 0)]
    [TestCase(ArrowheadType.Laser, 9, 1)]
    [TestCase(ArrowheadType.Laser, 10, 2)]
    [TestCase(ArrowheadType.Shard, 7, 0)]
    [TestCase(ArrowheadType.Shard, 9, 1)]
    public void BeamsAndNeedlesHitNearbyArchers(ArrowheadType kind, float impactX, int expectedHits)
    {
        int hits = 0;
        target.Body.HitReceived += (_, _) => hits++;
        Shoot(kind, new(impactX, 6), -MathF.PI / 2);
        AwaitActors();
        Assert.That(hits, Is.EqualTo(expectedHits));
    }

    [Test]
    public void ANeedleBouncesOffAShield()
    {
        CactusShard.Throw(new(8, 1.4f), damage: 6, launchDirection: new(1, 0), seconds: 1);
        var needle = stage.Headless.Stage.FindAll<CactusShard>().Single();
        stage.Headless.Run(0.4);
        Assert.That(needle.Transform.Right.X, Is.LessThan(0));
        AwaitActors();
        Assert.That((target.ShieldHealth.Fraction, target.Health.Fraction), Is.EqualTo((1, 1)));
    }

    /// <summary>The arrow does 12 damage to the wall, plus up to 10 if it is shot high.</summary>
    [TestCase(0.6f, 12)]
    [TestCase(0.75f, 17)]
    [TestCase(0.9f, 22)]
    public void AnArcArrowDoesMoreDamageIfItIsShotHigher(float aim, float damage)
    {
        var recorder = new DamageRecorder();
        var wall = new SceneObject("wall") { Position = new(0, 6, 0), Layer = GameLayers.Geometry };
        wall.Add(new BoxCollider { Size = new(0.5f, 4) });
        wall.Add(recorder);
        shooter.PullAim(aim, 1);
        Shoot(ArrowheadType.Arc, new(-3, 6), 0);
        AwaitActors();
        Assert.That(recorder.TotalDamage, Is.EqualTo(damage).Within(0.01f));
    }

    /// <summary>
    /// The arrow does 22 damage, and its shooter gains or loses a quarter of that. A bite to the head does 50% more damage.
    /// </summary>
    [TestCase(6, 1.5f, 0, -5, TestName = "A bat returns from a shield")]
    [TestCase(8, 3, 0, -5, TestName = "A bat returns after a miss")]
    [TestCase(10, 4, -1.57f, 5, TestName = "The shooter is healed after hitting an archer")]
    public void AVampireArrowHealsOrBitesItsShooter(float x, float y, float angle, float healthChange)
    {
        shooter.DealDamage(40, default, BodyPart.None, -1);
        Shoot(ArrowheadType.Vampire, new(x, y), angle);
        AwaitActors();
        Assert.That(shooter.Health.Current - 60, Is.EqualTo(healthChange).Within(4));
    }

    [Test]
    public void TheOpponentAlsoSeesTheBatAfterAMiss()
    {
        RoundController.I.SwitchMasterRole(false);
        Shoot(ArrowheadType.Vampire, new(8, 3), 0).OnOutOfBounds();
        Assert.That(stage.Headless.Stage.FindAll<VampireBat>().Count(), Is.EqualTo(1));
    }

    /// <summary>The ring that shows the range of a spark arrow is reused for the next arrow.</summary>
    [Test]
    public void ASparkArrowCarriesItsRingUntilItGlancesOff()
    {
        for (int i = 0; i < 2; i++)
        {
            var arrow = Shoot(ArrowheadType.Tesla, new(-6, 1.5f), 0.5f);
            var tip = arrow.Tip;
            Assert.That(stage.Headless.RunUntil(() => tip.Children.Count > 0, timeout: 3));
            Assert.That(tip.Children[0].LocalPosition, Is.EqualTo(Vector3.Zero));
            arrow.Deflect();
            stage.Headless.Frame(0.05);
            Assert.That(tip.Children, Is.Empty);
        }
    }

    /// <summary>
    /// When the opponent's arrow flies through a bonus, the message moves it slightly ahead. It then returns to its own path, which looks as
    /// if it was falling.
    /// </summary>
    [Test]
    public void ARisingLaserArrowStaysClosedAfterItHasHitABonus()
    {
        var arrow = Shoot(ArrowheadType.Laser, new(-6, 1.5f), 1);
        stage.Headless.Run(0.1);
        arrow.Transform.Position += new Vector3(0.4f, 0.6f, 0);
        stage.Headless.Run(0.1);
        Assert.That(arrow.Arrowhead.StopsArrow);
        arrow.Object.Destroy();
        stage.Headless.Frames(1);
    }

    /// <summary>
    /// After an interruption, this client may still show effects of a turn that the opponent's client has already completed. These effects
    /// must not do any damage, because the opponent's client has already reported it.
    /// </summary>
    [TestCase(ArrowheadType.Vampire, 6, 1.5f, 0, nameof(VampireBat))]
    [TestCase(ArrowheadType.Laser, 9, 6, -1.57f, nameof(RayController))]
    [TestCase(ArrowheadType.Shard, 9, 6, -1.57f, nameof(CactusShard))]
    public void EffectsDoNoDamageAfterTheirTurnHasEnded(ArrowheadType kind, float x, float y, float angle, string effectName)
    {
        Assert.That(MeasureDamage(hasTurnEnded: false), Is.Positive);
        Assert.That(MeasureDamage(hasTurnEnded: true), Is.Zero);

        float MeasureDamage(bool hasTurnEnded)
        {
            Shoot(kind, new(x, y), angle);
            Assert.That(stage.Headless.RunUntil(() => ActorsCounter.I.Names.Contains(effectName, StringComparison.Ordinal)));
            float healthBefore = GetTotalHealth();
            if (hasTurnEnded) ActorsCounter.I.ResetCount();
            stage.Headless.Run(5);
            return healthBefore - GetTotalHealth();
        }

        float GetTotalHealth() => shooter.Health.Current + target.Health.Current;
    }

    /// <summary>If a player leaves, the round ends and the shot timer stops, no matter what is still moving.</summary>
    [TestCase(ArrowheadType.Fire, 7.5f, nameof(SpreadController))]
    [TestCase(ArrowheadType.Acid, 7.5f, nameof(AcidExplosion))]
    [TestCase(ArrowheadType.Tesla, 9.2f, nameof(TeslaDischarge))]
    public void EffectsContinueIfTheRoundEnds(ArrowheadType kind, float x, string effectName)
    {
        int usualFrameCount = CountFrames(hasRoundEnded: false);
        Assert.That(CountFrames(hasRoundEnded: true), Is.EqualTo(usualFrameCount).Within(2));

        int CountFrames(bool hasRoundEnded)
        {
            Shoot(kind, new(x, 12), -MathF.PI / 2);
            Assert.That(stage.Headless.RunUntil(IsRunning));
            if (hasRoundEnded) ShotTimerController.I.ResetShotTimer();
            int count = 0;
            for (; IsRunning() && count < 300; count++) stage.Headless.Frame();
            return count;
        }

        bool IsRunning() => ActorsCounter.I.Names.Contains(effectName, StringComparison.Ordinal);
    }

    /// <summary>Two of the fire's three turns are left when the arrow is shot.</summary>
    [TestCase(10, 4, 0, 2, TestName = "A dispel arrow transfers the fire to the archer it hits")]
    [TestCase(7, 4, 0, 0, TestName = "A dispel arrow that misses puts out the fire")]
    [TestCase(-10, 4, 1, 0, TestName = "A dispel arrow that hits its shooter shortens the fire by one turn")]
    public void ADispelArrowFreesItsShooterFromEffects(float x, float y, int shooterTurnsLeft, int targetTurnsLeft)
    {
        shooter.AddPostEffect(new FirePostEffect(new(3, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, Damage: 1), 1));
        AwaitActors();
        Shoot(ArrowheadType.Dispel, new(x, y), -MathF.PI / 2);
        AwaitActors();
        Assert.That((GetTurnsLeft(shooter), GetTurnsLeft(target)), Is.EqualTo((shooterTurnsLeft, targetTurnsLeft)));

        static int GetTurnsLeft(Archer archer) => archer.PostEffects.SingleOrDefault()?.TurnsLeft ?? 0;
    }

    /// <summary>Archers are animated per frame rather than in fixed steps, so points of impact may differ slightly.</summary>
    [Test]
    public void AShotHasTheSameResultAtAnyFrameRate([Values] ArrowheadType kind, [Values(0.25f, 0.3f, 1.26f)] float angle)
    {
        if (ArrowheadParams.GetOtherType(kind) is null) return;
        var (slow, slowPoints) = PlayShot(30);
        TearDown();
        SetUp();
        var (fast, fastPoints) = PlayShot(144);
        Assert.That(fast, Is.EqualTo(slow));
        Assert.That(fastPoints, Is.Not.Empty.And.EqualTo(slowPoints).Within(0.01f));

        (string, float[]) PlayShot(int framesPerSecond)
        {
            var log = new List<string>();
            var points = new List<float>();
            float start = ShotTimerController.I.FixedElapsed;

            foreach (var archer in new[] { shooter, target })
                archer.Body.HitReceived += (amount, source) => log.Add($"{archer.Side} {source} {amount}");
            var knownArrows = new HashSet<ArrowController>();
            Shoot(kind, new(-9, 1.4f), angle);

            for (int i = 0; ActorsCounter.I.Count > 0 && i < 20 * framesPerSecond; i++)
            {
                foreach (var arrow in MissileCounter.I.GetArrows().Where(knownArrows.Add))
                {
                    arrow.Hit += info =>
                    {
                        log.Add($"{ShotTimerController.I.FixedElapsed - start:0.00} {arrow.Id} {info.Layer}");
                        points.AddRange([info.Point.X, info.Point.Y]);
                    };
                }
                stage.Headless.Frame(1.0 / framesPerSecond);
            }

            foreach (var archer in new[] { shooter, target })
                log.Add($"{archer.Health.Current} {archer.ShieldHealth.Current} {string.Join(' ', archer.PostEffects)}");
            return (string.Join('\n', log), [.. points]);
        }
    }

    private ArrowController Shoot(ArrowheadType kind, Vector2 from, float angle)
    {
        target.Body.SetPhysicsUpdate(true);
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, shooter);
        arrow.Transform.Position = new(from, 0);
        arrow.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
        arrow.Launch(angle, 13, withSound: false);
        return arrow;
    }

    private void AwaitActors() =>
        Assert.That(stage.Headless.RunUntil(static () => ActorsCounter.I.Count == 0, timeout: 15), $"still running: {ActorsCounter.I.Names}");

    private sealed class DamageRecorder : DamageReceiver
    {
        public float TotalDamage { get; private set; }

        protected override float ApplyHit(Damage amount, DamageData data, ArrowController? arrow, PostEffect? effect) => TotalDamage += amount.Base;
    }
}
