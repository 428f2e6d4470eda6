namespace Kelthorn.App;

/// <summary>The scenes, by the names that they are registered under.</summary>
public enum SceneId : byte
{
    EntryPoint = 0,
    Start = 1,
    Round = 2,
    SceneLoader = 3,
}
