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
    private int shotCount;

    /// <summary>Whether the bot is searching for a trajectory. During the search, its own archer's aim target is disabled.</summary>
    private bool IsSearching => !archer.Body.Stuff.Target.Object.IsActive;

    [SetUp]
    public void SetUp()
    {
        duel = new PlayedDuel(seed: 4);
        archer = duel.Shooter;
        shotCount = 0;
        archer.Body.ArrowShot += _ => shotCount++;
        archer.Body.Get<ArcherInputController>()!.DestroyNow();
        var setup = new BotSetup(BotBehaviorType.Humanized, 5, ReplacesPlayer: true);
        var controller = (ArcherAIController)ArcherFactory.AttachController(archer, ArcherControllerKind.AI, setup);
        controller.RestartBot();
    }

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void ABotShootsOncePerTurn()
    {
        duel.AwaitShooter(Side.Right);
        Assert.That((shotCount, archer.IsAiming), Is.EqualTo((1, false)));
        duel.Drag(new(320, -100));
        duel.AwaitShooter(Side.Right);
        Assert.That(shotCount, Is.EqualTo(2), "the bot shoots again in its next turn");
    }

    [Test]
    public void ABotThatIsStoppedWhileSearchingDoesNotShoot()
    {
        Assert.That(duel.Stage.RunUntil(() => IsSearching));
        archer.Bot!.Stop();
        duel.Stage.Run(3);
        Assert.That((IsSearching, archer.IsAiming, shotCount), Is.EqualTo((false, false, 0)));
    }

    /// <summary>The duel can be decided while the bot is aiming, for example by an object that falls on the opponent.</summary>
    [Test]
    public void ABotDoesNotShootOnceTheDuelIsDecided()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        RoundController.I.MarkEnded();
        duel.Stage.Run(8);
        Assert.That(shotCount, Is.EqualTo(0));
    }

    [Test]
    public void ABotWaitsForADisconnectedOpponentAndThenAimsAgain()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        duel.Stage.Run(0.6);
        DResolver.RaisePeerEvent(isConnected: false);
        duel.Stage.Frame();
        float aimBefore = archer.AimBlend;
        duel.Stage.Run(5);
        Assert.That((archer.AimBlend, shotCount), Is.EqualTo((aimBefore, 0)));
        DResolver.RaisePeerEvent(isConnected: true);
        Assert.That(duel.Stage.RunUntil(() => archer.AimPower < 0.2f, timeout: 1), "the bot draws the bow again from the start");
        Assert.That(duel.Stage.RunUntil(() => shotCount == 1, timeout: 8));
        Assert.That(archer.AimPower, Is.GreaterThan(0.8f));
    }

    /// <summary>Lightning makes the archer stop aiming. The bot then has to aim again.</summary>
    [Test]
    public void LightningInterruptsABotsAim()
    {
        Assert.That(duel.Stage.RunUntil(() => archer.IsAiming));
        duel.Stage.Run(0.6);
        archer.Notifier.Interact(ElectroAction.Discharge);
        duel.Stage.Run(0.1);
        Assert.That(archer.IsAiming, Is.False);
        Assert.That(duel.Stage.RunUntil(() => shotCount == 1, timeout: 10));
        Assert.That(archer.AimPower, Is.GreaterThan(0.8f));
    }

    [Test]
    public void ABotFromAPreviousBattleReceivesNoEvents()
    {
        var bot = new ListeningBot(archer.Body.Get<ArcherAIController>()!);
        DResolver.RaisePeerEvent(isConnected: false);
        duel.Stage.Stage.Scenes.Register("empty", static () => { });
        duel.Stage.Stage.Scenes.Load("empty");
        duel.Stage.Frames(2);
        DResolver.RaisePeerEvent(isConnected: false);
        Assert.That(bot.PauseCount, Is.EqualTo(1));
    }

    /// <summary>
    /// Each miss moves the bot to the next row of its accuracy table. An ice arrow moves it back by several rows, and misses don't count
    /// until the ice effect ends.
    /// </summary>
    [Test]
    public void ABotBecomesMoreAccurateAfterMisses()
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
        public int PauseCount { get; private set; }

        public override void Pause() => PauseCount++;
    }
}
