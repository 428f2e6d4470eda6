using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;

namespace Kelthorn.Tests.Arrows;

/// <summary>
/// A battle scene for testing arrows, without a level or turns. It has one archer on the left, who has only plain arrows.
/// </summary>
internal sealed class ShootingRange : IDisposable
{
    public ShootingRange()
    {
        GameTemplates.Register();
        GameLayers.SetCollisions(Stage.Stage.Physics);
        RoundCamera.Create().PlayRect = new(-30, -30, 60, 60);
        Stage.Add<PoolController>();
        Stage.Add<ShotTimerController>();
        PlayTerms.I.Init(GlobalValues.DefaultWind, GlobalValues.DefaultGravity);
        var round = Stage.Add(new RoundController { Enabled = false });
        round.FightBeh = new Fight(round);
        round.SwitchMasterRole(true);

        var setup = new ArcherSetup
        {
            Name = "", Location = new(Side.Left, 0), Health = 100, Shield = 0, ShieldSize = ShieldSize.None, BowLevel = 1,
            Arrows = [new(ArrowheadType.Empty, 1, -1)], Flag = FlagPicture.CreateBlank(),
        };
        Shooter = Archer.Create(setup, ArcherControllerKind.Input, new(-20, 0));
        ShotTimerController.I.StartShotTimer();
    }

    public HeadlessStage Stage { get; } = new();

    public Archer Shooter { get; }

    public void Dispose() => Stage.Dispose();

    private sealed class Fight(IRoundController round) : FightBeh(round)
    {
        public override bool UsesTurnTimer => false;

        public override void Run() { }

        public override void Finish(Archer? winner) { }
    }
}
