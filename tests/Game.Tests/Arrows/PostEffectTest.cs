using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Serialization;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Arrows;

/// <summary>Tests status effects. The left archer shoots, and the right one receives the effects.</summary>
public sealed class PostEffectTest
{
    private ArcherStage stage = null!;
    private Archer shooter = null!, victim = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new ArcherStage();
        stage.Headless.Add<PoolController>();
        shooter = stage.Add(Side.Left);
        victim = stage.Add(Side.Right);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    /// <summary>The fire does 8 damage immediately, none in the turn right after the shot, and then 8 at the start of each turn.</summary>
    [Test]
    public void FireDoesDamageUntilItsTurnsAreOver()
    {
        victim.Notifier.AddPostEffect(CreateFire(turns: 3, bite: 8));
        Assert.That(victim.Health.Current, Is.EqualTo(92));
        AwaitActors();
        foreach (int expectedHealth in (ReadOnlySpan<int>)[92, 84, 76, 76])
        {
            PlayTurn(victim);
            Assert.That(victim.Health.Current, Is.EqualTo(expectedHealth));
        }
        Assert.That(victim.PostEffects, Is.Empty);
    }

    /// <summary>
    /// A new fire replaces the old one while the old one is doing damage. The turn must still continue, but only once. The old fire's
    /// damage must not count as a turn of the new one.
    /// </summary>
    [Test]
    public void AReplacedEffectCompletesItsActionWithoutLosingATurn()
    {
        victim.AddPostEffect(CreateFire(turns: 3, bite: 8));
        AwaitActors();
        PlayTurn(victim);
        victim.BeginPostEffectsTurn();
        Assert.That(victim.PostEffectActions, Is.EqualTo(1), "the turn waits for the fire");

        var newFire = CreateFire(turns: 2, bite: 1);
        victim.AddPostEffect(newFire);
        int endedCount = 0;
        TurnController.I.PostEffectEnded += _ => endedCount++;
        AwaitActors();
        Assert.That((victim.PostEffectActions, endedCount, newFire.TurnsLeft), Is.EqualTo((0, 1, 1)), "the new fire has done damage once");
    }

    [Test]
    public void AnArcherWhoBurnsToDeathIsNotHealedAgain()
    {
        victim.AddPostEffect(CreateFire(turns: 3, bite: 8));
        victim.AddPostEffect(CreateHealing(20));
        AwaitActors();
        PlayTurn(victim);
        victim.RestoreHealth(5 - victim.Health.Current);
        victim.BeginPostEffectsTurn();
        Assert.That((victim.IsDead, victim.Health.Current), Is.EqualTo((true, 0f)));
    }

    /// <summary>The opponent's client heals the archer first, because it has to wait for the message about the damage.</summary>
    [Test]
    public void AWoundedArcherIsHealedBeforeTheWoundHurts()
    {
        victim.AddPostEffect(new DamagePostEffect(CreateStuff(EffectSourceType.Bonus_Damage, 3), 8));
        victim.AddPostEffect(CreateHealing(20));
        victim.BeginPostEffectsTurn();
        Assert.That(victim.Health.Current, Is.EqualTo(victim.Health.Max - 8));
    }

    /// <summary>The fire spreads by 0.1 world units per step. The archer's feet extend 0.38 world units to each side.</summary>
    [TestCase(1.1f, 8, true)]
    [TestCase(1.5f, 8, false)]
    [TestCase(1.5f, 12, true)]
    [TestCase(1.1f, 0, false, TestName = "Fire that doesn't spread doesn't delay the turn")]
    public void SpreadingFireReachesNearbyFeet(float distance, int steps, bool isReached)
    {
        SpreadController.Spawn(SpreadKind.Fire).Setup(new(victim.Body.Position.X - distance, 0), new(0, 1), steps, CreateFire(3, 8), DamageKind.Fire);
        Assert.That(ActorsCounter.I.Count, Is.EqualTo(steps > 0 ? 1 : 0));
        stage.Headless.Run(steps * 0.05 + 0.1);
        Assert.That(victim.IsPostEffectOnWispling(EffectSourceType.Arrow_Fire), Is.EqualTo(isReached));
        AwaitActors();
    }

    /// <summary>Acid damages the shield immediately and again in later turns. It never hurts the archer.</summary>
    [TestCase(30, new float[] { 20, 20, 10 }, TestName = "Acid damages a strong shield until its turns are over")]
    [TestCase(8, new float[] { 0, 0, 0 }, TestName = "Acid ends with the shield")]
    [TestCase(0, new float[] { 0, 0, 0 }, TestName = "Acid does nothing without a shield")]
    public void AcidDamagesTheShield(float shield, float[] expectedHealth)
    {
        var holder = stage.Add(Side.Right, setup => setup with { Shield = shield, ShieldSize = shield > 0 ? ShieldSize.Medium : ShieldSize.None });
        var acid = new AcidPostEffect(CreateStuff(EffectSourceType.Arrow_Acid, 2), 10);
        holder.AddPostEffect(acid);
        AwaitActors();
        Assert.That(holder.ShieldHealth.Current, Is.EqualTo(expectedHealth[0]));
        Assert.That(holder.PostEffects, shield > 10 ? Is.Not.Empty : Is.Empty);

        foreach (float expected in expectedHealth[1..])
        {
            PlayTurn(holder);
            Assert.That((holder.ShieldHealth.Current, holder.PostEffectActions), Is.EqualTo((expected, 0)));
        }
        Assert.That((holder.PostEffects, holder.Health.Fraction), Is.EqualTo((Array.Empty<PostEffect>(), 1f)));
    }

    [Test]
    public void AnElectricShockInterruptsTheAim()
    {
        victim.AddPostEffect(new ElectroPostEffect(CreateStuff(EffectSourceType.Arrow_Tesla, 1), new ElectroContainer(0.5f, 0.5f)));
        victim.BeginPostEffectsTurn();
        stage.Headless.Run(1);
        Assert.That(victim.Body.Keeper.IsIdle, "there is no shock before the archer aims");
        victim.BeginAim();
        stage.Headless.Run(0.6);
        Assert.That(victim.IsAimInterrupted);
        victim.EndTurn(skipped: false);
        Assert.That(victim.PostEffects, Is.Empty);
    }

    [Test]
    public void AFrozenArchersAimWaversDuringTheirTurn()
    {
        victim.AddPostEffect(new FreezePostEffect(CreateStuff(EffectSourceType.Arrow_Ice, 1), new FreezeContainer(0.02f, 0.05f, 0.1f, 0.2f, 0.4f)));
        stage.Headless.Run(1);
        Assert.That(victim.AimAngleOffset, Is.Zero);
        victim.BeginPostEffectsTurn();

        float minOffset = 0, maxOffset = 0;
        for (int i = 0; i < 1500; i++)
        {
            stage.Headless.Frames(1);
            minOffset = Math.Min(minOffset, victim.AimAngleOffset);
            maxOffset = Math.Max(maxOffset, victim.AimAngleOffset);
        }

        Assert.That((minOffset, maxOffset), Is.EqualTo((-0.015f, 0.015f)).Within(0.0051f));
        victim.EndTurn(skipped: false);
        Assert.That((victim.PostEffects.Count, victim.AimAngleOffset), Is.EqualTo((0, 0f)));
    }

    [Test]
    public void ABotThatReplacesAFrozenPlayerAimsStraight()
    {
        victim.SetAimAngleOffset(0.02f);
        ArcherFactory.AttachController(victim, ArcherControllerKind.AI, new BotSetup(BotBehaviorType.Dummy, 1, ReplacesPlayer: true));
        victim.SetAimAngleOffset(0.01f);
        Assert.That(victim.AimAngleOffset, Is.Zero);
    }

    /// <summary>The opponent's client creates each effect from the data that it receives.</summary>
    [Test]
    public void AnEffectCanBeRecreatedFromItsData([Values] EffectSourceType kind)
    {
        if (kind == EffectSourceType.None) return;
        byte[]? subData = kind switch
        {
            EffectSourceType.Arrow_Ice => new FreezeContainer(1, 2, 3, 4, 5).ToBytes(),
            EffectSourceType.Arrow_Tesla => new ElectroContainer(1, 2).ToBytes(),
            EffectSourceType.Base_SwampPoison => null,
            EffectSourceType.Bonus_Heal => 7f.ToBytes(),
            _ => new Damage(7).ToBytes(),
        };
        var effect = PostEffect.Create(CreateStuff(kind, 2), subData)!;
        Assert.That((effect.GetStuff(), effect.GetSubData()), Is.EqualTo((CreateStuff(kind, 2), subData)));
    }

    /// <summary>
    /// The arrows fly horizontally, either at the shield or over the archer's head. A tesla arrow also affects archers that it narrowly
    /// misses.
    /// </summary>
    [TestCase(ArrowheadType.Tesla, 2.9f, EffectSourceType.Arrow_Tesla)]
    [TestCase(ArrowheadType.Tesla, 4.5f, EffectSourceType.None)]
    [TestCase(ArrowheadType.Acid, 0.6f, EffectSourceType.Arrow_Acid)]
    [TestCase(ArrowheadType.Ice, 0.6f, EffectSourceType.Arrow_Ice)]
    [TestCase(ArrowheadType.Fire, 0.6f, EffectSourceType.None)]
    public void ArrowsAddTheirStatusEffectToAnArcher(ArrowheadType kind, float height, EffectSourceType expectedEffect)
    {
        victim.Body.Object.Destroy();
        var target = stage.Add(Side.Right, setup => setup with { Shield = 100, ShieldSize = ShieldSize.Big });
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, shooter);
        arrow.Transform.Position = new(-1, height, 0);
        RoundCamera.I.PlayRect = new(-30, -30, 60, 60);
        arrow.Launch(0, 13, withSound: false);
        AwaitActors();
        Assert.That(
            target.PostEffects.Select(static effect => effect.SourceType),
            Is.EquivalentTo(expectedEffect == EffectSourceType.None ? [] : new[] { expectedEffect }));
    }

    /// <summary>When an acid arrow hits the ground at an angle, its drops keep flying in the same horizontal direction.</summary>
    [TestCase(1, true)]
    [TestCase(-1, false)]
    public void AcidClotsFlyOnInTheArrowsDirection(int direction, bool isHit)
    {
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        var holder = stage.Add(Side.Right, setup => setup with { Shield = 100, ShieldSize = ShieldSize.Big });
        var impactPoint = new Vector3(holder.Body.Position.X - 2, 0, 0);
        AcidExplosion.Create(impactPoint, onGround: true)
            .Explode(3, 2, 0, 4, Vector2.Normalize(new(direction, -1)), new(0, 1), new(CreateStuff(EffectSourceType.Arrow_Acid, 2), 10));
        AwaitActors();
        Assert.That(holder.PostEffects.Count, Is.EqualTo(isHit ? 1 : 0));
    }

    private static PostEffectStuff CreateStuff(EffectSourceType kind, int turns) => new(turns, KeepType.Givable, Single: false, kind, Damage: 0);

    private static FirePostEffect CreateFire(int turns, float bite) => new(CreateStuff(EffectSourceType.Arrow_Fire, turns), bite);

    private static HealPostEffect CreateHealing(float health) => new(CreateStuff(EffectSourceType.Bonus_Heal, 3), health);

    private void PlayTurn(Archer archer)
    {
        archer.BeginPostEffectsTurn();
        AwaitActors();
        archer.EndTurn(skipped: false);
    }

    private void AwaitActors()
    {
        Assert.That(stage.Headless.RunUntil(static () => ActorsCounter.I.Count == 0, timeout: 10), $"still running: {ActorsCounter.I.Names}");
        stage.Headless.Frames(2);
    }
}
