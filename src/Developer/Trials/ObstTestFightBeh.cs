using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;

namespace Kelthorn.Developer;

/// <summary>
/// Test round for trying out arrows with the obstacles of one world. The target is a training dummy, with marks at the points that bots aim
/// at.
/// </summary>
internal sealed class ObstTestFightBeh(IRoundController round) : FightBeh(round)
{
    private const string DummyTemplate = "DummyTraining";

    private static readonly Location shooterLocation = new(Side.Left, 0), targetLocation = new(Side.Right, 0);

    public override bool UsesTurnTimer => false;

    public override void Run()
    {
        var settings = ConfigProvider.GetObstacleTestRoundParams((World)PendingBattleMode.Argument!);
        LevelController.I.BuildLevel(settings.Dist, settings.Obstacles, settings.Back);
        TurnController.I.SetStrategy(InputModeType.Training);

        Controllers =
        [
            [ArcherFactory.CreateArcher(CreateSetup(settings.Left[0], shooterLocation), ArcherControllerKind.Input, new InputSetup(InputModeType.Training))],
            [
                ArcherFactory.CreateTarget(
                    CreateSetup(settings.Right[0], targetLocation) with { ShieldSize = ShieldSize.None },
                    new BotSetup(BotBehaviorType.Dummy, settings.BotLevel, ReplacesPlayer: false),
                    DummyTemplate),
            ],
        ];
        GetArchers();
        Archers[(int)Side.Right][0].Body.Object.Add<AimMarks>();
        new SceneObject(nameof(ObstaclesTestScene)).Add(new ObstaclesTestScene(Archers[(int)Side.Left][0]));

        PrepareRound(settings.Wind, settings.Gravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(shooterLocation);
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner)
    {
        BattleHandover.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    }

    private static ArcherSetup CreateSetup(TestPlayerParams player, Location location) => new()
    {
        Name = player.Name,
        Location = location,
        Health = ConfigProvider.GetCharParams(player.HeartLevel).Health,
        Shield = ConfigProvider.GetShieldParams(player.ShieldLevel).ShieldValue,
        BowLevel = player.BowLevel,
        BowParams = ConfigProvider.GetBowParams(player.BowLevel),
        Arrows = player.Arrowheads,
        Flag = FlagPicture.CreateBlank(),
    };
}
