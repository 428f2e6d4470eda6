using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

/// <summary>A battle without turns, for testing archers on a flat floor. The archers only do what the test tells them to.</summary>
internal sealed class ArcherStage : IDisposable
{
    private readonly Fight fight;
    private readonly List<string> errors = [];

    public ArcherStage()
    {
        GameLogger.LogMessageReceived += RecordError;
        Headless = new HeadlessStage();
        GameLayers.SetCollisions(Headless.Stage.Physics);
        GameTemplates.Register();
        HitAnimationVariants.InitCycles();

        var floor = new SceneObject("floor") { Layer = GameLayers.Geometry };
        floor.Add(new BoxCollider { Size = new(200, 2), Offset = new(0, -1) });
        floor.Add<StuffDamageReceiver>();
        RoundCamera.Create();

        Headless.Add<ShotTimerController>().StartShotTimer();
        Round = Headless.Add<RoundController>(round => round.Enabled = false);
        Round.FightBeh = fight = new Fight(Round);
        fight.SetRandomSeed(Side.Left, 1);
        Round.SwitchMasterRole(true);
        TurnController.I.SetStrategy(InputModeType.FreeShooting);
    }

    public HeadlessStage Headless { get; }

    public RoundController Round { get; }

    public Archer Add(Side side, Func<ArcherSetup, ArcherSetup>? change = null, ArcherControllerKind kind = ArcherControllerKind.Input)
    {
        var setup = new ArcherSetup
        {
            Name = $"{side}", Location = new(side, 0), Health = 100, Shield = 30, ShieldSize = ShieldSize.None, BowLevel = 1, Flag = FlagPicture.CreateBlank(),
            Arrows = [new(ArrowheadType.Empty, 1, -1), new(ArrowheadType.Fire, 1, 2)],
        };
        var archer = Archer.Create(change?.Invoke(setup) ?? setup, kind, new(side == Side.Left ? -10 : 10, 0));
        archer.BeginPostEffectAction();                     // otherwise, the archer only reacts to hits after a shot
        fight.Archers[(int)side].Add(archer);
        return archer;
    }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= RecordError;
        Headless.Dispose();
        Assert.That(errors, Is.Empty);
    }

    private void RecordError(string _, string message, LogLevel level)
    {
        if (level == LogLevel.Error) errors.Add(message);
    }

    private sealed class Fight(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }
}
