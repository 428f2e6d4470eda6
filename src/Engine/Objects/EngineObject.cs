namespace Kelthorn.Engine;

/// <summary>Base class of scene objects and components, which can be destroyed while other code still refers to them.</summary>
public abstract class EngineObject
{
    /// <summary>Whether the object has been destroyed. If the reference may also be null, use <see cref="Liveness.IsAlive"/>.</summary>
    public bool IsDestroyed { get; internal set; }
}
