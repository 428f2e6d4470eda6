namespace Kelthorn.Engine;

public interface IDropTarget
{
    /// <summary>Something was dragged here and let go.</summary>
    void OnDrop(PointerEvent pointer);
}
