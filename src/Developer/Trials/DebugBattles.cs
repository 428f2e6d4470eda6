using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;

namespace Kelthorn.Developer;

/// <summary>Battles that no menu offers.</summary>
internal static class DebugBattles
{
    private static TutorWorldData? boss;

    /// <summary>From now on the round's scene knows their modes too.</summary>
    public static void Register() => Stage.Current.Scenes.Register(nameof(SceneId.Round), static () => RoundScene.Build(CreateMode));

    public static void StartLocal() => Start(GameMode.TestLocalMP, TestLocalMPFightBeh.NextTestIndex);

    public static void StartObstacles(World world) => Start(GameMode.ObstTest, world);

    public static bool HasBoss(World world) => ObstacleTemplates.Layouts.Contains(BossOf(world));

    /// <summary>It counts like a duel in the first arena. All bosses are at the right archer's side.</summary>
    public static void StartBoss(World world)
    {
        boss = new(world, ObstaclesController.LayoutFolder + BossOf(world));
        BattleHandover.ArenaIndex = 1;
        BotMatch.Prepare(BotDifficulties.DIFFICULTIES_AMOUNT, Side.Left);
        BattleLedger.Open();
        SceneLoader.LoadScene(SceneId.Round);
    }

    private static string BossOf(World world) => $"Boss{world}";

    private static void Start(GameMode mode, object argument)
    {
        PendingBattleMode.Set(mode, argument);
        SceneLoader.LoadScene(SceneId.Round);
    }

    /// <summary>A boss is there for one battle.</summary>
    private static FightBeh CreateMode(GameMode mode, IRoundController round)
    {
        (LevelPick.Chosen, boss) = (mode == GameMode.SinglePlayer ? boss : null, null);
        return mode switch
        {
            GameMode.TestLocalMP => new TestLocalMPFightBeh(round),
            GameMode.ObstTest => new ObstTestFightBeh(round),
            _ => RoundScene.CreateMode(mode, round),
        };
    }
}
