using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Kelthorn.Tutorial;

namespace Kelthorn.Tests;

/// <summary>
/// Starts the game without a window and runs it until the first page appears. By default, the player has completed the tutorial, and the
/// battle scene is empty.
/// </summary>
internal sealed class StartedGame : IDisposable
{
    /// <param name="tutorialStep">Tutorial step that the player has reached, or null if the tutorial is completed.</param>
    /// <param name="dataFolder">
    /// Folder for the game's files, or null for a temporary folder. Pass the same folder again to restart the game with its saved data.
    /// </param>
    /// <param name="start">
    /// Replaces the normal start, for example to add the developer console. The battle scene is then the real one instead of an empty one.
    /// </param>
    public StartedGame(TutorialStepId? tutorialStep = null, string? dataFolder = null, Action<GameApplication>? start = null)
    {
        EnvironmentManager.DateOverride ??= new(2026, 9, 1); // no seasonal event

        // An earlier test may have left the result of a battle.
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        BottomMainUI.PendingBattleResult = 0;
        VersusScreen.PendingGameMode = null;

        Stage = new(dataFolder: dataFolder);
        Application = tutorialStep is { } reachedStep ? Create(() => ProfileManager.SetTutorialStep((int)reachedStep)) : CreateWithCompletedTutorial();
        if (start is not null)
        {
            start(Application);
        }
        else
        {
            Application.Start();
            Stage.Stage.Scenes.Register(nameof(SceneId.Round), () => { });
        }
        Stage.Stage.Scenes.SceneLoaded += _ =>
        {
            if (OfferManager.Exists) OfferManager.Instance.AutoShowPending = false; // no popups that the test doesn't expect
        };

        bool isReady = false;
        try { isReady = Stage.RunUntil(IsReady); }
        finally
        {
            if (!isReady) Dispose();                        // otherwise, the following tests couldn't start the game
        }
        Assert.That(isReady, "The first page didn't appear.");

        bool IsReady()
        {
            if (dataFolder is not null) Thread.Sleep(3);    // gives the threads that read files time to finish
            return Application.IsFirstPageShown;
        }
    }

    public HeadlessStage Stage { get; }

    public GameApplication Application { get; }

    public string Scene => Stage.Stage.Scenes.Active.Name;

    /// <summary>Creates the game for a player who has completed the tutorial, without starting it.</summary>
    public static GameApplication CreateWithCompletedTutorial() => Create(static () => ProfileManager.Profile.IsTutorCompleted = true);

    /// <summary>Moves the game's clock to noon, so that the date doesn't change during a test.</summary>
    public static void SetClockToNoon() => TimeManager.I.DebugOffset += TimeManager.Now.Date.AddHours(12) - TimeManager.Now;

    public void Dispose()
    {
        GameInputManager.SetEnabled(false);
        Stage.Dispose();
    }

    private static GameApplication Create(Action playerReady) => new() { PlayerReady = playerReady, Seed = SeededChanceAttribute.Seed };
}
