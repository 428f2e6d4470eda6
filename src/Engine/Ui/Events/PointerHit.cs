namespace Kelthorn.Engine;

/// <summary>Hit test result: a UI element at a screen position, and the canvas that it belongs to.</summary>
public readonly record struct PointerHit(Graphic Graphic, Canvas Canvas)
{
    public SceneObject Object => Graphic.Object;
}
