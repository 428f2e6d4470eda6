namespace Kelthorn.Engine;

/// <summary>A user interface element found at a screen position, and its canvas.</summary>
public readonly record struct PointerHit(Graphic Graphic, Canvas Canvas)
{
    public SceneObject Object => Graphic.Object;
}
