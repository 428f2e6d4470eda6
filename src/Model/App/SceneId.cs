namespace Kelthorn.App;

/// <summary>The game's scenes. Each scene is registered under its enum name.</summary>
public enum SceneId : byte
{
    EntryPoint = 0,
    Start = 1,
    Round = 2,
    SceneLoader = 3,
}
