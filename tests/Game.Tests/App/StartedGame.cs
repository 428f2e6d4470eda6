using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

/// <summary>The game on a stage without a window, come to its first page. The round's scene is empty.</summary>
internal sealed class StartedGame : IDisposable
{
    public StartedGame()
    {
        Application.Start();
        Stage.Stage.Scenes.Register(nameof(SceneId.Round), () => { });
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
