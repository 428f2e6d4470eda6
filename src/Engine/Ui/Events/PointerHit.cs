namespace Kelthorn.Engine;

/// <summary>An element of the user interface that lies under a point.</summary>
public readonly record struct PointerHit(Graphic Graphic, Canvas Canvas)
{
    public SceneObject Object => Graphic.Object;
}
