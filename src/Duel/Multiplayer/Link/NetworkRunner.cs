using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Keeps the connection to other players alive from frame to frame and from scene to scene, and ends it with the game.</summary>
public sealed class NetworkRunner : SingleScript<NetworkRunner>
{
    private static readonly TimeSpan farewell = TimeSpan.FromSeconds(1);

    private IRealtime link = null!;

    public INetworkControl Control { get; private set; } = null!;

    protected override void Construct()
    {
        link = NetworkControlFactory.CreateLink!();
        Control = NetworkControlFactory.Create(link);
        Listen(() => SceneLoader.SceneUnloading += OnSceneUnloading, () => SceneLoader.SceneUnloading -= OnSceneUnloading);
    }

    /// <summary>What the game says at its end, such as that the player gives up, has to arrive before the program is gone.</summary>
    protected override void Dispose() => link.DisposeAsync().AsTask().Wait(farewell);

    protected override void OnFrame()
    {
        link.Pump();
        Control.KeepUp();
    }

    /// <summary>In the menus nobody is signed in until he searches, nor in a game that begins anew.</summary>
    private void OnSceneUnloading()
    {
        if (SceneLoader.CurrentScene is SceneId.Start or SceneId.SceneLoader) Control.SignOut();
    }
}
