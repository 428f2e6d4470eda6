namespace Kelthorn.App;

/// <summary>The game's scenes. Each one is registered under its name in this enumeration.</summary>
public enum SceneId : byte
{
    EntryPoint = 0,
    Start = 1,
    Round = 2,
    SceneLoader = 3,
}
