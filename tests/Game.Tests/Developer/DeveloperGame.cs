using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Developer;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Tests.Developer;

/// <summary>The game as developers start it, come to its first page. Somebody types into its console.</summary>
/// <param name="dataFolder">With files that the game is to find there.</param>
internal sealed class DeveloperGame(string? dataFolder = null) : IDisposable
{
    private readonly StartedGame game = new(dataFolder: dataFolder, start: static game => new DeveloperApplication(game).Start());

    public HeadlessStage Stage => game.Stage;

    public string Typed => Stage.Stage.FindAll<TextField>().Single(static it => it.IsSelected).Text;

    /// <summary>What the console has printed, the newest last.</summary>
    public IEnumerable<string> Lines => Stage.Stage.FindAll<LogLine>().OrderBy(static line => line.Transform.SiblingIndex).Select(static line => line.Object.GetInChildren<Label>()!.Text);

    public void Press(KeyCode key) => Stage.Press(key, 0.3);

    public void Type(string line)
    {
        Stage.Frame(events: [new InputEvent.Text(line)]);
        Press(KeyCode.Enter);
    }

    /// <summary>Types it, and waits for the first turn of the battle that it begins.</summary>
    public RoundController Fight(string command)
    {
        Type(command);
        Assert.That(Stage.RunUntil(static () => RoundController.Exists && TurnController.Exists && TurnController.I.TurnCount == 1), "The first turn doesn't come.");
        return RoundController.I;
    }

    public void AwaitMenu() => Assert.That(Stage.RunUntil(() => game.Application.IsFirstPageShown), "The way back is blocked.");

    public void Dispose()
    {
        MultiplayerStuff.End();
        ProfileManager.SetProfile(new());
        StatusBar.SetShown(false);
        AppState.IsForDevelopers = AppState.HasAdverts = false;
        MobileAdsManager.CreateIntegration = null;
        LevelPick.Chosen = null;
        game.Dispose();
    }
}
