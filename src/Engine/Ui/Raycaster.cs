namespace Kelthorn.Engine;

/// <summary>Lets the pointer find what belongs to the canvas on the same object. Without one, or with a disabled one, the canvas can be seen but not touched.</summary>
public sealed class Raycaster : Component;
