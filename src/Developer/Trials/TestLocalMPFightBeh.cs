using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;

namespace Kelthorn.Developer;

/// <summary>
/// Test battle between two players on this computer. There are four test rounds: one each with normal, rare and epic arrows, and one with
/// all arrows, obstacles and a storm.
/// </summary>
internal sealed class TestLocalMPFightBeh(IRoundController round) : FightBeh(round)
{
    private const float Distance = 20;

    private static readonly (World World, string Layout, QuiverSlotType? Arrows, WindParams Wind)[] rounds =
    [
        (World.Castle, "Open", QuiverSlotType.Normal, GlobalValues.DefaultWind),
        (World.Ice, "Open", QuiverSlotType.Rare, GlobalValues.DefaultWind),
        (World.Jungle, "Open", QuiverSlotType.Epic, GlobalValues.DefaultWind),
        (World.Swamp, "SwampFeast", null, new(5, 5, 1, IsEnabled: true)),
    ];

    private static int roundIndex = -1;

    /// <summary>Index of the next test round, wrapping around after the last one.</summary>
    public static int NextTestIndex => (roundIndex + 1) % rounds.Length;

    public override bool UsesTurnTimer => false;

    public override void Run()
    {
        roundIndex = (int)PendingBattleMode.Argument!;
        var (world, layout, arrows, wind) = rounds[roundIndex];

        LevelController.I.BuildLevel(Distance, [new(layout)], world);
        TurnController.I.SetStrategy(InputModeType.Simple);
        Controllers = [[Create(Side.Left, arrows)], [Create(Side.Right, arrows)]];
        GetArchers();

        PrepareRound(wind, GlobalValues.DefaultGravity, FightState.Fighting);
        Round.Begin(isMaster: true);
        TurnController.I.BeginFirstTurn(new(Side.Left, 0));
        HitAnimationVariants.InitRolls();
    }

    public override void Finish(Archer? winner)
    {
        BattleHandover.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    }

    private static ArcherController Create(Side side, QuiverSlotType? rarity)
    {
        var location = new Location(side, 0);
        var data = OwnStartData.Build(Guid.NewGuid().ToString(), $"{side}") with
        {
            Loc = location,
            Arrowheads =
            [
                .. ConfigProvider.GetCloudArrowConfig().ArrowTypes
                    .Where(type => type.ArrowType == ArrowheadType.Empty || rarity is null || type.ArrowRarity == rarity)
                    .Select(static type => new QuiverEntry(type.ArrowType, Level: 1, Amount: -1)),
            ],
        };
        return ArcherFactory.CreateFromStartData(location, data, ArcherControllerKind.Input, new InputSetup(InputModeType.Simple));
    }
}
