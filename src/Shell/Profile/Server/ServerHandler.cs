using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Profile;

/// <summary>Finds another flag for bots whenever the player comes to the menus: one that a player has painted, or else one that comes with the game.</summary>
public sealed class ServerHandler : Component
{
    protected override void OnStarted() => Listen(() => SceneLoader.SceneLoaded += HandleSceneLoaded, () => SceneLoader.SceneLoaded -= HandleSceneLoaded);

    private static void HandleSceneLoaded()
    {
        if (SceneLoader.CurrentScene != SceneId.Start) return;
        DefaultFlagImage.TakeSample();
        // What goes wrong is in the log already.
        FlagServerService.DownloadRandomModeratedFlag(static answer => DefaultFlagImage.SetFlagBytes(answer?.imageData), static _ => { });
    }
}
