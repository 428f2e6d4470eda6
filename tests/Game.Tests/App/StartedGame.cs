using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Tests;

/// <summary>The game, usually of somebody who has played before, on a stage without a window, come to its first page. The round's scene is empty.</summary>
internal sealed class StartedGame : IDisposable
{
    public StartedGame(bool isNewPlayer = false)
    {
        Application.Start();
        Stage.Stage.Scenes.Register(nameof(SceneId.Round), () => { });
        Stage.Stage.Scenes.SceneLoaded += _ => ProfileManager.Profile.IsTutorCompleted |= !isNewPlayer;
        if (!Stage.RunUntil(() => Application.IsFirstPageShown)) Assert.Fail("The first page didn't come.");
    }

    public HeadlessStage Stage { get; } = new();

    public GameApplication Application { get; } = new();

    public string Scene => Stage.Stage.Scenes.Active.Name;

    public void Dispose()
    {
        GameInputManager.SetEnabled(false);
        Stage.Dispose();
    }
}
