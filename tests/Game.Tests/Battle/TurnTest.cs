using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Texts;

namespace Kelthorn.Tests.Battle;

public sealed class TurnTest
{
    private static readonly Location left = new(Side.Left, 0), right = new(Side.Right, 0);

    private readonly List<Location> shooters = [];
    private HeadlessStage stage = null!;
    private TestBattle battle = null!;

    private static TurnController Turns => TurnController.I;

    [SetUp]
    public void SetUp() => stage = new HeadlessStage();

    [TearDown]
    public void TearDown() => stage.Dispose();

    [Test]
    public void BothSidesAndTheirArchersTakeTurns()
    {
        Begin(InputModeType.Simple, archersPerSide: 2);
        for (int i = 0; i < 4; i++) Shoot();
        Assert.That(shooters, Is.EqualTo(new Location[] { new(Side.Left, 0), new(Side.Right, 1), new(Side.Left, 1), new(Side.Right, 0), new(Side.Left, 0) }));
    }

    [Test]
    public void TheTurnEndsWhenAllActorsAreGone()
    {
        Begin(InputModeType.Simple);
        ActorsCounter.I.Add(this);
        Turns.OnShotDone();
        stage.Run(3);
        Assert.That((Turns.IsWaitingForActors, Turns.CurrentLocation), Is.EqualTo((true, left)));
        ActorsCounter.I.Remove(this);
        AwaitTurn(2);
        Assert.That((Turns.IsWaitingForActors, Turns.CurrentLocation), Is.EqualTo((false, right)));
    }

    [Test]
    public void AnArcherWhoNeverShootsLosesTheTurnAndThenTheRound()
    {
        Begin(InputModeType.Simple, usesTimer: true);
        float start = Time.Now;
        AwaitTurn(2);
        Assert.That(Turns.CurrentLocation, Is.EqualTo(right));
        Assert.That(Time.Now - start, Is.InRange(TurnTimer.TurnDuration, TurnTimer.TurnDuration + 4));
        Shoot();
        Assert.That(stage.RunUntil(() => battle.IsFinished, timeout: 25));
        Assert.That(battle.Winner, Is.EqualTo(Side.Right));
    }

    [Test]
    public void AnArchersDeathEndsTheRoundAfterTheShot()
    {
        Begin(InputModeType.Simple);
        RoundController.I.OnArcherDied(RoundController.I.GetArcher(Side.Right, 0));
        Turns.OnShotDone();
        Assert.That(stage.RunUntil(() => battle.IsFinished, timeout: 10));
        Assert.That(battle.Winner, Is.EqualTo(Side.Left));
        Assert.That(shooters, Has.Count.EqualTo(1));
    }

    [TestCase(InputModeType.Doll, Side.Left)]
    [TestCase(InputModeType.Training, Side.Right)]
    public void OnlyThePlayerTakesTurnsAgainstADummy(InputModeType mode, Side player)
    {
        Begin(mode, first: new(player, 0));
        Shoot();
        Shoot();
        Assert.That(shooters, Is.EqualTo(Enumerable.Repeat(new Location(player, 0), 3)));
    }

    [Test]
    public void OnlyThePlayerCanLoseInTraining()
    {
        Begin(InputModeType.Training);
        RoundController.I.OnArcherDied(RoundController.I.GetArcher(Side.Right, 0));
        Shoot();
        Assert.That(battle.IsFinished, Is.False);
        RoundController.I.OnArcherDied(RoundController.I.GetArcher(Side.Left, 0));
        Turns.OnShotDone();
        Assert.That(stage.RunUntil(() => battle.IsFinished, timeout: 10));
        Assert.That(battle.Winner, Is.EqualTo(Side.Right));
    }

    private void Begin(InputModeType mode, int archersPerSide = 1, bool usesTimer = false, Location first = default)
    {
        shooters.Clear();
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        stage.Add(new Localization()).Object.MakePersistent();
        UITransitionEffect.Create();
        stage.Stage.Scenes.Register("Trial", () =>
            RoundScene.Build((_, round) => battle = new TestBattle(round, mode, archersPerSide, usesTimer, first, shooters)));
        stage.Stage.Scenes.Load("Trial");
        stage.Frame();
        AwaitTurn(1);
    }

    private void Shoot()
    {
        int next = shooters.Count + 1;
        Turns.OnShotDone();
        AwaitTurn(next);
    }

    private void AwaitTurn(int number) => Assert.That(stage.RunUntil(() => shooters.Count >= number), $"turn {number} has begun");

    private sealed class TestBattle(
        IRoundController round, InputModeType mode, int archersPerSide, bool usesTimer, Location first, List<Location> shooters) : FightBeh(round)
    {
        public override bool UsesTurnTimer => usesTimer;

        public bool IsFinished { get; private set; }

        public Side? Winner { get; private set; }

        public override void Run()
        {
            LevelController.I.BuildLevel(20, [], World.Castle);
            Turns.SetStrategy(mode);
            Turns.TurnStarted += shooters.Add;
            Controllers = [Create(Side.Left), Create(Side.Right)];
            GetArchers();
            PrepareRound(new WindParams(0, 0, 0, IsEnabled: false), 5, FightState.Fighting);
            HitAnimationVariants.InitRolls();
            Round.Begin(isMaster: true);
            Turns.BeginFirstTurn(first);
        }

        public override void Finish(Archer? winner) => (IsFinished, Winner) = (true, winner?.Side);

        private List<ArcherController> Create(Side side) => [.. Enumerable.Range(0, archersPerSide).Select(i =>
        {
            var archer = ArcherFactory.CreateWithoutController(ArcherFactory.CreateSetup(new(side, i), OwnStartData.Build("trial")), ArcherControllerKind.AI);
            return archer.Body.Object.Add(new IdleController { Archer = archer });
        })];
    }

    /// <summary>An archer controller that never shoots and skips the turn when time is up.</summary>
    private sealed class IdleController : ArcherController
    {
        public override void Setup(object setup) { }

        protected override void OnStarted() => Turns.TurnTimedOut += shooter =>
        {
            if (shooter == Archer.Location) Archer.SkipTurn();
        };
    }
}
