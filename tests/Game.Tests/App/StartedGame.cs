using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Kelthorn.Tutorial;

namespace Kelthorn.Tests;

/// <summary>The game, usually of somebody who has played before, on a stage without a window, come to its first page. The round's scene is empty.</summary>
internal sealed class StartedGame : IDisposable
{
    /// <param name="step">Of the tutorial, at which he stands; null if he has no need of it.</param>
    /// <param name="dataFolder">Of a machine on which the game is started more than once.</param>
    /// <param name="start">For a game with something round it.</param>
    public StartedGame(TutorialStepId? step = null, string? dataFolder = null, Action<GameApplication>? start = null)
    {
        EnvironmentManager.Day ??= new(2026, 9, 1);         // no event of the year
        // There is no battle behind it, whatever another test has left.
        (MenuUIController.EntryMode, BottomMainUI.PendingBattleResult, VersusScreen.PendingGameMode) = (MenuEntryMode.Menu, 0, null);
        Stage = new(dataFolder: dataFolder);
        Application = step is { } at ? Create(() => ProfileManager.SetTutorialStep((int)at)) : CreatePlayed();
        if (start is not null) start(Application);
        else
        {
            Application.Start();
            Stage.Stage.Scenes.Register(nameof(SceneId.Round), () => { });
        }
        Stage.Stage.Scenes.SceneLoaded += _ =>
        {
            if (OfferManager.Exists) OfferManager.Instance.AutoShowPending = false;     // no popup that a test doesn't ask for
        };
        bool isReady = false;
        try { isReady = Stage.RunUntil(IsReady); }
        finally
        {
            if (!isReady) Dispose();                        // else no other test could start
        }
        Assert.That(isReady, "The first page didn't come.");

        bool IsReady()
        {
            if (dataFolder is not null) Thread.Sleep(3);    // files are read in real time
            return Application.IsFirstPageShown;
        }
    }

    public HeadlessStage Stage { get; }

    public GameApplication Application { get; }

    public string Scene => Stage.Stage.Scenes.Active.Name;

    /// <summary>Of somebody who has no need of the tutorial; not started yet.</summary>
    public static GameApplication CreatePlayed() => Create(static () => ProfileManager.Profile.IsTutorCompleted = true);

    /// <summary>No midnight comes between two steps of a test.</summary>
    public static void GoToNoon() => TimeManager.I.Ahead += TimeManager.Now.Date.AddHours(12) - TimeManager.Now;

    public void Dispose()
    {
        GameInputManager.SetEnabled(false);
        Stage.Dispose();
    }

    private static GameApplication Create(Action playerReady) => new() { PlayerReady = playerReady, Seed = SeededChanceAttribute.Seed };
}
