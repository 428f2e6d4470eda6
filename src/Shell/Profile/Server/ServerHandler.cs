using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Profile;

/// <summary>Fetches another flag for bots whenever the player comes to the menus.</summary>
public sealed class ServerHandler : Component
{
    protected override void OnStarted() => Listen(() => SceneLoader.SceneLoaded += HandleSceneLoaded, () => SceneLoader.SceneLoaded -= HandleSceneLoaded);

    private static void HandleSceneLoaded()
    {
        // What goes wrong is in the log already.
        if (SceneLoader.CurrentScene == SceneId.Start) FlagServerService.DownloadRandomModeratedFlag(static answer => DefaultFlagImage.SetFlagBytes(answer?.imageData), static _ => { });
    }
}
