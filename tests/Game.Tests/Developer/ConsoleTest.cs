using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Developer;

public sealed class ConsoleTest
{
    private DeveloperGame game = null!;

    [SetUp]
    public void SetUp()
    {
        game = new();
        game.Press(KeyCode.Backquote);
    }

    [TearDown]
    public void TearDown() => game?.Dispose();

    [TestCase("SETFPS 30", "setfps 30")]
    [TestCase("setfps", "cmd options: setfps [amount]")]
    [TestCase("setfps  30", "cmd options: setfps [amount]")]
    [TestCase("music maybe", "cmd options: music [on|off]")]
    [TestCase("test_boss training", "cmd options: test_boss [type]")]
    [TestCase("setgamepad 0 dualshock", "setgamepad 0 dualshock")]
    [TestCase("setgamepad 2 dualshock", "cmd options: setgamepad [num] [type]")]
    [TestCase("fly", "unknown: fly")]
    public void CommandsExplainTheirArguments(string input, string output)
    {
        game.Type(input);
        Assert.That((game.Lines.Last(), game.InputText), Is.EqualTo((output, "")));
        Assert.That(game.Stage.Stage.Platform.FrameRate, Is.EqualTo(output == "setfps 30" ? 30 : 60));
    }

    [Test]
    public void TabCompletesACommandAndUpShowsThePreviousOne()
    {
        game.Stage.Frame(events: [new InputEvent.Text("net_s")]);
        game.Press(KeyCode.Tab);
        Assert.That((game.InputText, game.Lines.Last()), Is.EqualTo(("net_s", "net_send   net_sign   ")));
        game.Type("i");

        game.Stage.Frame(events: [new InputEvent.Text("net_c")]);
        game.Press(KeyCode.Tab);
        Assert.That(game.InputText, Is.EqualTo("net_combine"));
        game.Press(KeyCode.Up);
        Assert.That(game.InputText, Is.EqualTo("net_si"));
    }

    [Test]
    public void EscapeOnlyAffectsTheConsole()
    {
        game.Stage.Frame(events: [new InputEvent.Text("net")]);
        game.Press(KeyCode.Escape);
        Assert.That(Terminal.I.IsOpen, "the first press only clears the text");
        game.Stage.Run(0.3);
        game.Press(KeyCode.Escape);
        Assert.That((Terminal.I.IsOpen, OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((false, true)));
    }

    [Test]
    public void AFailedCommandLeavesTheConsoleUsable()
    {
        game.Stage.AllowsErrors = true;
        game.Type("exception");
        game.Type("setfps 20");
        Assert.That((game.Stage.Stage.Platform.FrameRate, game.Stage.Errors.Count), Is.EqualTo((20, 1)));
    }

    [Test]
    public void APopupDoesNotTakeTheKeyboardFocus()
    {
        OverlayPopupController.I.ShowPopup(OverlayPopupType.NameInput);
        game.Stage.Run(1);
        game.Type("setfps 25");
        OverlayPopupController.I.HideCurrentPopup();
        game.Stage.Run(1);
        Assert.That((game.Stage.Stage.Platform.FrameRate, game.Stage.Stage.Platform.IsTextInputActive), Is.EqualTo((25, true)));
    }

    [Test]
    public void TheConsoleKeepsTheLastThousandLines()
    {
        for (int i = 1; i <= 1100; i++) Terminal.I.Print($"{i}");
        Assert.That((game.Lines.Count(), game.Lines.First(), game.Lines.Last()), Is.EqualTo((1000, "101", "1100")));
    }

    /// <summary>Keys must not control the archer while the console is open.</summary>
    [Test]
    public void TheFourTestRoundsCoverAllArrows()
    {
        List<int> arrowCounts = [];
        for (int i = 0; i < 4; i++)
        {
            var round = game.StartBattle("test_local");
            arrowCounts.Add(round.GetCurrentArcher().GetArrowStacks().Length);

            game.Stage.Run(0.1, new InputEvent.Key(KeyCode.Left, Down: true));
            Assert.That(GameInputManager.Device.GetButtonState(0, KeyAction.Left), Is.EqualTo(KeyState.None));
            game.Stage.Run(0.1, new InputEvent.Key(KeyCode.Left, Down: false));

            game.Type("win");
            game.AwaitMenu();
        }

        // The fourth round has all arrows. Each arrow is also in one of the first three rounds, and the plain arrow is in all of them.
        Assert.That(arrowCounts.Sum() - 2, Is.EqualTo(2 * arrowCounts.Max()), "the first three rounds share the arrows");
    }

    [Test]
    public void ABossBattleCountsAsADuelAndTheNextOneHasNoBoss()
    {
        const int rating = 1500;
        ProfileManager.SetEloPoints(rating);
        var round = game.StartBattle("test_boss ice");
        string boss = ObstaclesController.I.InstalledObjects[0].Name;
        Assert.That((LevelController.I.World, boss, round.GetPlayerArcher().Side), Is.EqualTo((World.Ice, "BossIce", Side.Left)));
        game.Type("win");
        game.AwaitMenu();
        Assert.That((BattleLedger.LastResult?.IsWon, ProfileManager.Profile.PointsELO), Is.EqualTo((true, rating + BattleLedger.LastResult!.RatingChange)));
        game.StartBattle("test_local");
        Assert.That(LevelPick.TestLevel, Is.Null);
    }

    [Test]
    public void AnalyticsIgnoreObstacleTests()
    {
        game.StartBattle("test_obst ice");
        game.Type("win");
        game.AwaitMenu();
        AnalyticsAggregator.LogLevelUp(2);
        game.Stage.Frames(1);
        string events = File.ReadAllText(Path.Combine(game.Stage.Stage.Platform.DataFolder, "analytics.log"));
        Assert.That(events, Does.Contain("level_up").And.Not.Contain("_battle_"));
    }

    [TestCase("menu")]
    [TestCase("reset_profile")]
    [TestCase("test_obst ice")]
    public void CommandsCanEndAPausedBattle(string command)
    {
        game.StartBattle("test_boss castle");
        game.Press(KeyCode.Backquote);
        game.Press(KeyCode.Escape);
        game.Press(KeyCode.Backquote);
        var round = RoundController.I;
        Assert.That(round.IsPaused);
        game.Type(command);
        Assert.That(game.Stage.RunUntil(() => round.IsDestroyed, timeout: 10));
        game.Stage.Run(1);
        Assert.That(Time.Scale, Is.EqualTo(1));
    }

    [Test]
    public void AResetProfileHasAnArrow()
    {
        ProfileManager.Profile.PlayerLevel = 7;
        game.Type("reset_profile");
        Assert.That((ProfileManager.Profile.PlayerLevel, ProfileManager.Profile.IsTutorCompleted), Is.EqualTo((1, false)));
        Assert.That(ProfileManager.GetOwnedArrowTypes(excludeEmpty: false), Is.Not.Empty);
    }

    [Test]
    public void PlayersHaveNoConsole()
    {
        Assert.That(AppState.Version, Does.EndWith("-dev"));
        game.Dispose();
        game = null!;
        using var releasedGame = new StartedGame();
        Assert.That((Terminal.Exists, AppState.Version.Contains('-')), Is.EqualTo((false, false)));
    }
}
