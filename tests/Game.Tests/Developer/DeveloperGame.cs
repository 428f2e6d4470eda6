using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Developer;

/// <summary>The game in developer mode, started and on its home page. Tests can type commands into its console.</summary>
/// <param name="dataFolder">Folder for the game's files, or null for a temporary folder.</param>
internal sealed class DeveloperGame(string? dataFolder = null) : IDisposable
{
    private readonly StartedGame game = new(dataFolder: dataFolder, start: static game => new DeveloperApplication(game).Start());

    public HeadlessStage Stage => game.Stage;

    public string InputText => Stage.Stage.FindAll<TextField>().Single(static it => it.IsSelected).Text;

    /// <summary>The lines in the console, from oldest to newest.</summary>
    public IEnumerable<string> Lines => Stage.Stage.FindAll<LogLine>()
        .OrderBy(static line => line.Transform.SiblingIndex).Select(static line => line.Object.GetInChildren<Label>()!.Text);

    public void Press(KeyCode key) => Stage.Press(key, 0.3);

    public void Type(string line)
    {
        Stage.Frame(events: [new InputEvent.Text(line)]);
        Press(KeyCode.Enter);
    }

    /// <summary>Runs a command that starts a battle, and waits for the first turn.</summary>
    public RoundController StartBattle(string command)
    {
        Type(command);
        bool hasBegun = Stage.RunUntil(static () => RoundController.Exists && TurnController.Exists && TurnController.I.TurnCount == 1);
        Assert.That(hasBegun, "The first turn has begun.");
        return RoundController.I;
    }

    public void AwaitMenu() => Assert.That(Stage.RunUntil(() => game.Application.IsFirstPageShown), "The game has returned to the menus.");

    public void Dispose()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        StatusBar.SetShown(false);
        AppState.IsForDevelopers = AppState.HasAdverts = false;
        MobileAdsManager.CreateIntegration = null;
        LevelPick.TestLevel = null;
        game.Dispose();
    }
}
