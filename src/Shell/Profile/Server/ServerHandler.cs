using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Profile;

/// <summary>
/// Chooses a new flag for bots each time the menus load: another player's flag if the flag server provides one, or else a sample flag.
/// </summary>
public sealed class ServerHandler : Component
{
    protected override void OnStarted() =>
        Listen(() => SceneLoader.SceneLoaded += HandleSceneLoaded, () => SceneLoader.SceneLoaded -= HandleSceneLoaded);

    private static void HandleSceneLoaded()
    {
        if (SceneLoader.CurrentScene != SceneId.Start) return;
        DefaultFlagImage.UseRandomSample();
        // Errors don't need to be handled here, because they have already been logged.
        FlagServerService.DownloadRandomModeratedFlag(static answer => DefaultFlagImage.SetFlagBytes(answer?.imageData), static _ => { });
    }
}
