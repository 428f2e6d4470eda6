using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class SeasonFilmTest
{
    private string folder = null!;
    private StartedGame? game;

    private static bool IsShown => UiController.IsPageOpen(VideoProvider.PageName);

    private HeadlessStage Stage => game!.Stage;

    [SetUp]
    public void Begin() => folder = Directory.CreateTempSubdirectory().FullName;

    [TearDown]
    public void End()
    {
        game?.Dispose();
        game = null;
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void TheFilmPlaysOnceAfterThePlayersFirstDay()
    {
        StartGame(days: 1);
        Assert.That(IsShown, Is.False, "the film isn't shown on a player's first day");
        Open(BattlePassScreen.PageName);
        Assert.That(IsShown, Is.False);

        StartGame(days: 2);
        Assert.That(IsShown);
        Stage.Run(4);
        StartGame(days: 2);
        Assert.That(IsShown, "the film is shown again if the game was closed before its end");
        Stage.Run(SeasonFilm.Length + 1);
        StartGame(days: 2);
        Assert.That(IsShown, Is.False);
        Open(BattlePassScreen.PageName);
        Assert.That(IsShown, Is.False);
    }

    /// <summary>The player has closed the game during a duel, so a popup appears at the next start.</summary>
    [Test]
    public void TheFilmWaitsWhileAPopupIsShown()
    {
        StartGame(days: 1);
        ProfileManager.Profile.BattleInProgress = true;
        StartGame(days: 2);
        Stage.Run(SeasonFilm.Length + 1);
        Press(KeyCode.Enter);
        Assert.That(Stage.Stage.Find<SeasonFilm>()!.Seconds, Is.InRange(1, 3));
    }

    [Test]
    public void AfterADuelTheFilmPlaysWhenTheBattlePassIsOpened()
    {
        StartGame(days: 1);
        ProfileManager.Profile.TimeProfile.daysPlayed = 2;
        SceneLoader.LoadScene(SceneId.Start);
        Assert.That(Stage.RunUntil(() => !game!.Application.IsFirstPageShown) && Stage.RunUntil(() => game!.Application.IsFirstPageShown));
        Assert.That(IsShown, Is.False);

        Open(BattlePassScreen.PageName);
        Assert.That(IsShown);
        Press(KeyCode.Escape);
        Assert.That((IsShown, UiController.IsPageShown(BattlePassScreen.PageName), BattlePassManager.IsCurrentSeasonViewed()), Is.EqualTo((false, true, true)));
    }

    [Test]
    public void TheFilmsButtonDoesNotOpenTheBattlePassTwice()
    {
        StartGame(days: 1);
        ProfileManager.Profile.TimeProfile.daysPlayed = 2;
        Open(BattlePassScreen.PageName);
        Stage.Run(9);
        Press(KeyCode.Enter);
        Assert.That((IsShown, UiController.IsPageShown(BattlePassScreen.PageName)), Is.EqualTo((false, true)));
        Press(KeyCode.Escape);
        Assert.That(UiController.IsPageShown(BattlePassScreen.PageName), Is.False);
    }

    [TestCase(2, KeyCode.Escape, false)]
    [TestCase(2, KeyCode.Enter, false, Description = "Enter skips the film, as a click does")]
    [TestCase(9, KeyCode.Escape, false)]
    [TestCase(9, KeyCode.Enter, true, Description = "Enter presses the gold button")]
    public void OnlyTheFilmsButtonOpensTheBattlePass(double seconds, KeyCode key, bool leadsToPass)
    {
        StartGame(days: 1);
        ProfileManager.Profile.TimeProfile.daysPlayed = 2;
        int continueCount = 0;
        UITransitionEffect.I.PlayTransition(() => BattlePassManager.PlayPreview(() => continueCount++));
        Stage.Run(seconds + 1);
        Assert.That(IsShown);
        Press(key);
        Press(key == KeyCode.Enter ? KeyCode.None : key);
        Assert.That(
            (IsShown, UiController.IsPageShown(BattlePassScreen.PageName), BattlePassManager.IsCurrentSeasonViewed(), continueCount),
            Is.EqualTo((false, leadsToPass, true, leadsToPass ? 0 : 1)));
    }

    /// <summary>Starts the game, or restarts it with the same profile.</summary>
    /// <param name="days">
    /// Number of days on which the player has played so far. Ignored when the game is started for the first time.
    /// </param>
    private void StartGame(int days)
    {
        if (game is not null)
        {
            ProfileManager.Profile.TimeProfile.daysPlayed = days;
            Assert.That(game.Application.Save().Wait(TimeSpan.FromSeconds(60)));
            game.Dispose();
        }
        game = new(dataFolder: folder);
        Stage.Run(0.5);
    }

    private void Open(string page)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        Stage.Run(2);
    }

    private void Press(KeyCode key)
    {
        if (key != KeyCode.None) Stage.Press(key);
        Stage.Run(2);
    }
}
