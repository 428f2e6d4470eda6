using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Serialization;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Level;

public sealed class BonusTest
{
    private PlayedDuel duel = null!;

    private static Archer Left => RoundController.I.GetArcher(Side.Left, 0);

    private static Archer Right => RoundController.I.GetArcher(Side.Right, 0);

    private (float, float) Healths => (Left.Health.Current, Right.Health.Current);

    [SetUp]
    public void SetUp() => duel = new PlayedDuel("OpenBonus");

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void ABoxComesEveryFewTurnsAndSoonerIfTheArcherIsWeak()
    {
        Assert.That(TurnsUntilBox(), Is.InRange(4, 8), "one turn has already been counted");
        Assert.That(MathF.Sign(FindBox()!.Transform.Position.X), Is.EqualTo(-duel.Shooter.Body.Facing), "the box comes from behind the shooter");
        Assert.That(duel.Stage.RunUntil(static () => FindBox() is null, timeout: 12.1), "the box has left the level");
        Assert.That(TurnsUntilBox(), Is.InRange(5, 8));

        HitTwice(FindBox()!, Left);
        SetHealth(Left, 0.2f);
        RoundController.I.SwitchMasterRole(false);
        Assert.That(TurnsUntilBox(), Is.Null, "only the authoritative game creates boxes");
        RoundController.I.SwitchMasterRole(true);
        Assert.That(TurnsUntilBox(), Is.EqualTo(1));
    }

    [Test]
    public void ArrowsOfAllTypesWinAHeartOnce()
    {
        const float health = 20;
        foreach (var kind in Enum.GetValues<ArrowheadType>().Where(static kind => ArrowheadParams.GetOtherType(kind) is not null))
        {
            Left.SetHealth(new(1000));
            Left.DealDamage(500, default, BodyPart.None, -1);

            var heart = HeartBonObject.Create();
            heart.Transform.Position = new(0, 20, 0);
            heart.Init(health, turns: 1);
            var arrow = Shoot(kind, new(-2.5f, 20));

            bool isWon = duel.Stage.RunUntil(() => heart.IsDestroyed, timeout: 1);
            Assert.That((isWon, Left.Health.Current), Is.EqualTo((true, 500 + health)), $"{kind}");
            if (arrow.IsAlive()) arrow.Object.Destroy();
            duel.Stage.Frames(2);
        }
    }

    /// <summary>
    /// The heart contains health taken from both archers, who keep at least 1 each. If nobody hits it, it disappears after a few turns.
    /// </summary>
    [Test]
    public void BothArchersGiveHealthForAHeart()
    {
        float maxHealth = Left.Health.Max;
        float healthPerArcher = MathF.Round(maxHealth * ((CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!).Factor);
        Right.DealDamage(Right.Health.Max - 5, default, BodyPart.None, -1);
        WinAndAwaitEffect(BonusEffectType.CreateHealthHeart);
        Assert.That(Healths, Is.EqualTo((maxHealth - healthPerArcher, 1f)));

        var heart = Stage.Current.Find<HeartBonObject>()!;
        int turns = 0;
        for (; heart.IsAlive(); turns++)
        {
            TurnController.I.OnArcherShown(Left.Location);
            duel.Stage.Frame();
        }
        Assert.That(turns, Is.AnyOf(5, 7, 9));
    }

    /// <summary>
    /// Only the authoritative client knows exactly how much health the heart has taken from the archers. Other changes to their health may
    /// reach this client before or after the heart appears.
    /// </summary>
    [Test]
    public void TheAuthoritativeGameDecidesTheHealthInAHeart()
    {
        RoundController.I.SwitchMasterRole(false);
        WinAndAwaitEffect(BonusEffectType.CreateHealthHeart);
        Assert.That(Healths, Is.EqualTo((Left.Health.Max, Right.Health.Max)), "the archers' health changes only when the opponent's game says so");
        var heart = Stage.Current.Find<HeartBonObject>()!;
        heart.OnMessage("HEALTH", 3f.ToBytes());
        SetHealth(Right, 0.5f);
        float healthBefore = Right.Health.Current;
        HitTwice(heart, Right);
        Assert.That(Right.Health.Current, Is.EqualTo(healthBefore + 3));
    }

    [Test]
    public void EqualityGivesBothArchersTheAverageHealth()
    {
        Left.DealDamage(30, default, BodyPart.None, -1);
        float average = Right.Health.Max - 15;
        WinAndAwaitEffect(BonusEffectType.Equality);
        Assert.That(Healths, Is.EqualTo((average, average)));
    }

    /// <summary>The opponent's client may receive the archers' new health before the hearts start to fly from one archer to the other.</summary>
    [Test]
    public void TheOpponentAlsoSeesHealthBeingShared()
    {
        Left.DealDamage(30, default, BodyPart.None, -1);
        RoundController.I.SwitchMasterRole(false);
        HitTwice(Spawn(BonusEffectType.Equality), Left);
        PostTurnStep.I.Run();
        duel.Stage.Run(0.9);
        Left.RestoreHealth(30);
        duel.Stage.Run(0.6);
        Assert.That(Stage.Current.Find<TimedDrawing>(), Is.Not.Null);
    }

    [Test]
    public void BonusesHaveNoEffectOnceAnArcherIsDead([Values(BonusEffectType.Equality, BonusEffectType.CreateHealthHeart)] BonusEffectType bonus)
    {
        BonusEffect.Create(bonus, ConfigProvider.GetBonusParams(bonus)).Apply(Left, 7);
        Right.DealDamage(1000, default, BodyPart.None, -1);
        RoundController.I.OnArcherDied(Right);
        PostTurnStep.I.Run();
        duel.Stage.Run(3);
        Assert.That(Healths, Is.EqualTo((Left.Health.Max, 0f)));
        Assert.That(PostTurnStep.I.IsRunning, Is.False);
    }

    [Test]
    public void ABotHealsItselfOnceItHasLostEnoughHealth()
    {
        var archer = duel.Shooter;
        archer.Body.Get<ArcherInputController>()!.DestroyNow();
        ArcherFactory.AttachController(archer, ArcherControllerKind.AI, new BotSetup(BotBehaviorType.Humanized, 5, ReplacesPlayer: true));
        HitTwice(Spawn(BonusEffectType.Heal), archer);
        archer.DealDamage(1, default, BodyPart.None, -1);
        var bot = (BotBehavior)archer.Bot!;
        bot.OnOwnTurnBegin();
        Assert.That(archer.Abilities[0], Is.Not.Null);

        SetHealth(archer, 0.5f);
        float healthBefore = archer.Health.Current;
        bot.OnOwnTurnBegin();
        Assert.That((archer.Abilities[0], archer.IsPostEffectOnWispling(EffectSourceType.Bonus_Heal)), Is.EqualTo(((IAbility?)null, true)));
        Assert.That(archer.Health.Current, Is.GreaterThan(healthBefore));
    }

    private static BonusBox? FindBox() => Stage.Current.Find<BonusBox>();

    private int? TurnsUntilBox()
    {
        for (int turn = 1; turn < 10; turn++)
        {
            BonusesController.I.OnTurnPassed();
            if (FindBox() is not null) return turn;
        }
        return null;
    }

    private static void SetHealth(Archer archer, float fraction)
    {
        archer.SetHealth(new(archer.Health.Max));
        archer.RestoreHealth(-MathF.Round(archer.Health.Max * (1 - fraction)));
    }

    private static BonusBox Spawn(BonusEffectType bonus)
    {
        BonusesController.I.SpawnBonus(bonus, 0, 8);
        return FindBox()!;
    }

    /// <summary>Lets the left archer win a bonus that takes effect after the turn, and waits for the effect.</summary>
    private void WinAndAwaitEffect(BonusEffectType bonus)
    {
        HitTwice(Spawn(bonus), Left);
        PostTurnStep.I.Run();
        Assert.That(duel.Stage.RunUntil(static () => !PostTurnStep.I.IsRunning, timeout: 3));
    }

    /// <summary>Lets an archer hit a bonus twice in a row. Only the first hit may count.</summary>
    private void HitTwice(BonusPickup bonus, Archer archer)
    {
        var arrow = ArrowFactory.Create(ArrowheadType.Empty, level: 1, bowLevel: 1, archer);
        for (int i = 0; i < 2; i++) bonus.DamageReceiver.OnArrowHit(arrow);
        arrow.Object.Destroy();
        duel.Stage.Frame();
    }

    private static ArrowController Shoot(ArrowheadType kind, Vector2 from)
    {
        var arrow = ArrowFactory.Create(kind, level: 1, bowLevel: 1, Left);
        arrow.Transform.Position = new(from, 0);
        arrow.Launch(0, 20, withSound: false);
        return arrow;
    }
}
