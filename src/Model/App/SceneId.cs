namespace Kelthorn.App;

/// <summary>The game's scenes. Each scene is registered under the name that it has here.</summary>
public enum SceneId : byte
{
    EntryPoint = 0,
    Start = 1,
    Round = 2,
    SceneLoader = 3,
}
