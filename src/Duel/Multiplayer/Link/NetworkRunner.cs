using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Owns the multiplayer connection. Updates it every frame, keeps it across scene changes and closes it when the game exits.
/// </summary>
public sealed class NetworkRunner : SingleScript<NetworkRunner>
{
    /// <summary>Maximum time to wait for the connection to close when the game exits.</summary>
    private static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(1);

    private IRealtime link = null!;

    public INetworkControl Control { get; private set; } = null!;

    protected override void Construct()
    {
        link = NetworkControlFactory.CreateLink!();
        Control = NetworkControlFactory.Create(link);
        Listen(() => SceneLoader.SceneUnloading += OnSceneUnloading, () => SceneLoader.SceneUnloading -= OnSceneUnloading);
    }

    /// <summary>
    /// Leaves the room and closes the connection. Waits briefly, so that final messages still arrive, such as the player's surrender.
    /// </summary>
    protected override void Dispose()
    {
        Control.LeaveRoom();                                // otherwise, the opponent would wait for this player to return
        link.DisposeAsync().AsTask().Wait(closeTimeout);
    }

    protected override void OnFrame()
    {
        link.Pump();
        Control.Update();
    }

    /// <summary>Signs out when the game returns to the menus or restarts. The next search signs in again.</summary>
    private void OnSceneUnloading()
    {
        if (SceneLoader.CurrentScene is SceneId.Start or SceneId.SceneLoader) Control.SignOut();
    }
}
