using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Kelthorn.Tests.Battle;

namespace Kelthorn.Tests.Multiplayer;

/// <summary>Tests a bot that takes over the left archer in the middle of their turn.</summary>
public sealed class BotTurnTest
{
    private PlayedDuel duel = null!;
    private Archer archer = null!;
    private int shots;

    /// <summary>Whether the bot is looking for a trajectory. During the search, the target point on its own archer is disabled.</summary>
    private bool IsSearching => !archer.Body.Stuff.Target.Object.IsActive;

    [SetUp]
    public void SetUp()
    {
        duel = new PlayedDuel(seed: 4);
        archer = duel.Shooter;
        shots = 0;
        archer.Body.ArrowShot += _ => shots++;
        archer.Body.Get<ArcherInputController>()!.DestroyNow();
        var setup = new BotSetup(BotBehaviorType.Humanized, 5, ReplacesPlayer: true);
        var controller = (ArcherAIController)ArcherFactory.AttachController(archer, ArcherControllerKind.AI, setup);
        controller.RestartBot();
    }

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void ItShootsOnceAndPassesTheTurn()
    {
        duel.AwaitShooter(Side.Right);
        Assert.That((shots, archer.IsAiming), Is.EqualTo((1, false)));
        duel.Drag(new(320, -100));
        duel.AwaitShooter(Side.Right);
        Assert.That(shots, Is.EqualTo(2), "the bot shoots again in its next turn");
    }

    [Test]
    public void StoppedInItsSearchItDoesNothingMore()
    {
        Assert.That(duel.Stage.RunUntil(() => IsSearching));
        archer.Bot!.Stop();
        duel.Stage.Run(3);
        Assert.That((IsSearching, archer.IsAiming, shots), Is.EqualTo((false, false, 0)));
    }

    /// <summary>The duel can be decided while the bot is aiming, for example by an object that falls on the opponent.</summary>
    [Test]
    public void ItDoesNotShootOnceTheDuelIsDecided()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        RoundController.I.MarkEnded();
        duel.Stage.Run(8);
        Assert.That(shots, Is.EqualTo(0));
    }

    [Test]
    public void ItWaitsForALostOpponentAndAimsAnew()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        duel.Stage.Run(0.6);
        DResolver.TellPeer(isConnected: false);
        duel.Stage.Frame();
        float held = archer.AimBlend;
        duel.Stage.Run(5);
        Assert.That((archer.AimBlend, shots), Is.EqualTo((held, 0)));
        DResolver.TellPeer(isConnected: true);
        Assert.That(duel.Stage.RunUntil(() => archer.AimPower < 0.2f, atMost: 1), "the bot draws the bow again from the start");
        Assert.That(duel.Stage.RunUntil(() => shots == 1, atMost: 8));
        Assert.That(archer.AimPower, Is.GreaterThan(0.8f));
    }

    /// <summary>Lightning makes the archer stop aiming. The bot then has to aim again.</summary>
    [Test]
    public void ABlowDisturbsItsAim()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        duel.Stage.Run(0.6);
        archer.Notifier.Interact(ElectroAction.Discharge);
        duel.Stage.Run(0.1);
        Assert.That(archer.IsAiming, Is.False);
        Assert.That(duel.Stage.RunUntil(() => shots == 1, atMost: 10));
        Assert.That(archer.AimPower, Is.GreaterThan(0.8f));
    }

    [Test]
    public void ABotOfAFormerBattleHearsNothingMore()
    {
        var bot = new ListeningBot(archer.Body.Get<ArcherAIController>()!);
        DResolver.TellPeer(isConnected: false);
        duel.Stage.Stage.Scenes.Register("empty", static () => { });
        duel.Stage.Stage.Scenes.Load("empty");
        duel.Stage.Frames(2);
        DResolver.TellPeer(isConnected: false);
        Assert.That(bot.Pauses, Is.EqualTo(1));
    }

    /// <summary>
    /// Each miss moves the bot to the next, more accurate row of its table. An ice arrow moves it back, and misses don't count until the
    /// effect ends.
    /// </summary>
    [Test]
    public void ABotClosesInAfterMisses()
    {
        var dispersion = new BotDispersion(difficulty: 5);
        List<int> rows = [];
        void Shoot(bool wasHit, EffectSourceType effect = EffectSourceType.None, bool isNew = false)
        {
            dispersion.UpdateDispersionIndex(effect, isNew, wasHit);
            rows.Add(dispersion.DispersionIndex);
        }

        for (int i = 0; i < 8; i++) Shoot(wasHit: false);
        Assert.That(rows, Is.EqualTo(new[] { 1, 2, 3, 4, 5, 6, 7, 7 }));
        Shoot(wasHit: false, EffectSourceType.Arrow_Ice, isNew: true);
        Shoot(wasHit: false, EffectSourceType.Arrow_Ice);
        Shoot(wasHit: false);
        Assert.That(rows[8..], Is.EqualTo(new[] { 3, 3, 4 }));
        Assert.That(dispersion.GetRange(isArc: false).Second, Is.LessThan(new BotDispersion(difficulty: 5).GetRange(isArc: false).Second));
    }

    private sealed class ListeningBot(ArcherAIController controller) : BotBehavior(controller)
    {
        public int Pauses { get; private set; }

        public override void Pause() => Pauses++;
    }
}
