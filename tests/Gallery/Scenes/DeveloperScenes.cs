/*
 * Pictures the console, a simulated advert and the debug battles, each on top of a started menu.
 * Build adds the battles and the console to the menu, and entries that use Terminal.I or
 * DebugBattles rely on it. The advert needs neither and starts the menu alone. Battle entries
 * start a fight, wait in AwaitTurn until the arrows are shown, and only then change what is to be
 * pictured.
 */
using Kelthorn.Battle;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the developer tools: the console, simulated adverts and test battles.</summary>
internal static class DeveloperScenes
{
    private const double SecondsToHomePage = 4, Timeout = 30;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("console", Build, SecondsToHomePage, static stage =>
        {
            Terminal.I.Toggle();
            foreach (string line in (ReadOnlySpan<string>)["help", "setfps", "fly", "wind off"]) Terminal.I.Execute(line);
            stage.Run(0.5);
        }),
        new("trial-advert", static () => MenuScenes.Start(), SecondsToHomePage, static stage =>
        {
            // Switches the manager to the stub before anything is requested, so loading and
            // showing both go through it.
            MobileAdsManager.Instance.Use(MobileAdsManager.Instance.Object.Add<AdsStubIntegration>());
            stage.Run(1.1);
            // Loading and showing are separate steps, and the 0.4 s between them gives the stub
            // time to have an advert ready.
            MobileAdsManager.Instance.RewardedUnit.RequestLoad();
            stage.Run(0.4);
            MobileAdsManager.Instance.RewardedUnit.Show(AdPlacement.Free_ad_reward_1);
            stage.Run(1);
        }),
        new("status-bar", Build, SecondsToHomePage, static stage =>
        {
            DebugBattles.StartLocal();
            AwaitTurn(stage);
            StatusBar.SetAdStatus("User rewarded");
            stage.Run(0.5);
        }),
        new("trial-round", Build, SecondsToHomePage, static stage =>
        {
            DebugBattles.StartObstacles(World.Jungle);
            AwaitTurn(stage);
            Terminal.I.Toggle();
            stage.Run(0.5);
        }),
        new("trial-marks", Build, SecondsToHomePage, static stage =>
        {
            DebugBattles.StartObstacles(World.Swamp);
            AwaitTurn(stage);
            // Moves the camera to the right-hand archer only once the turn has begun, then allows
            // 2 s for the movement.
            RoundCamera.I.Behavior.MoveTo(RoundController.I.GetArcher(Side.Right, 0).Body, null, null);
            stage.Run(2);
        }),
    ];

    private static void Build()
    {
        MenuScenes.Start();
        DebugBattles.Register();
        Terminal.Create();
    }

    /// <summary>Waits until the player can aim.</summary>
    private static void AwaitTurn(HeadlessStage stage) => stage.RunUntil(
        static () => RoundUI.Exists && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown, Timeout);
}
