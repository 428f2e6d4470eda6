using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Ui;

namespace Kelthorn.Developer;

/// <summary>Starts test battles that aren't available in the menus.</summary>
internal static class DebugBattles
{
    /// <summary>Boss level for the next battle, or null if it isn't a boss battle.</summary>
    private static TutorWorldData? bossLevel;

    /// <summary>Registers a battle scene that supports the test modes. Call this before starting a test battle.</summary>
    public static void Register() => Stage.Current.Scenes.Register(nameof(SceneId.Round), static () => RoundScene.Build(CreateMode));

    public static void StartLocal() => Start(GameMode.TestLocalMP, TestLocalMPFightBeh.NextTestIndex);

    public static void StartObstacles(World world) => Start(GameMode.ObstTest, world);

    public static bool HasBoss(World world) => ObstacleTemplates.Layouts.Contains(GetBossLayout(world));

    /// <summary>Starts a battle in the given world's boss level. The result counts as a duel in the first arena.</summary>
    public static void StartBoss(World world)
    {
        bossLevel = new(world, ObstaclesController.LayoutFolder + GetBossLayout(world));
        BattleHandover.ArenaIndex = 1;
        BotMatch.Prepare(BotDifficulties.DIFFICULTIES_AMOUNT, Side.Left); // all boss levels have the boss on the right
        BattleLedger.Begin();
        SceneLoader.LoadScene(SceneId.Round);
    }

    private static string GetBossLayout(World world) => $"Boss{world}";

    private static void Start(GameMode mode, object argument)
    {
        PendingBattleMode.Set(mode, argument);
        SceneLoader.LoadScene(SceneId.Round);
    }

    /// <summary>
    /// Creates the game mode for the next battle. Clears <see cref="bossLevel"/>, so that later battles don't use it again. Also shows the
    /// status bar, except in online duels and obstacle tests.
    /// </summary>
    private static FightBeh CreateMode(GameMode mode, IRoundController round)
    {
        if (mode is GameMode.SinglePlayer or GameMode.Doll or GameMode.Training or GameMode.WithFriendOffline or GameMode.TestLocalMP)
            StatusBar.SetShown(true);

        LevelPick.TestLevel = mode == GameMode.SinglePlayer ? bossLevel : null;
        bossLevel = null;
        return mode switch
        {
            GameMode.TestLocalMP => new TestLocalMPFightBeh(round),
            GameMode.ObstTest => new ObstTestFightBeh(round),
            _ => RoundScene.CreateMode(mode, round),
        };
    }
}
