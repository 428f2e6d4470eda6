namespace Kelthorn.Engine;

/// <summary>What the stage can destroy behind the back of those who still hold it: scene objects and components.</summary>
public abstract class EngineObject
{
    /// <summary>Ask with Liveness.IsAlive, which also takes null.</summary>
    public bool IsDestroyed { get; internal set; }
}
