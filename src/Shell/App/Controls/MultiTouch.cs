using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Allows multi-touch only in battles, where the player can pinch to zoom. Elsewhere, only the first finger counts.</summary>
public sealed class MultiTouch : Component
{
    protected override void OnCreated()
    {
        GameLogger.Log("init", LogChannel.Input);
        Stage.Input.MultiTouch = false;
        Listen(() => SceneLoader.SceneLoaded += OnSceneLoaded, () => SceneLoader.SceneLoaded -= OnSceneLoaded);
    }

    private void OnSceneLoaded() => SetMultiTouch(SceneLoader.CurrentScene == SceneId.Round);

    private void SetMultiTouch(bool on)
    {
        if (on == Stage.Input.MultiTouch) return;
        Stage.Input.MultiTouch = on;
        GameLogger.Log(on ? "Enable multiTouch" : "Disable multiTouch", LogChannel.Input);
    }
}
