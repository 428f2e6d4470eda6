namespace Kelthorn.Engine;

/// <summary>
/// Makes the canvas on the same object react to the pointer. Without an enabled raycaster, a canvas is visible but can't be clicked.
/// </summary>
public sealed class Raycaster : Component;
