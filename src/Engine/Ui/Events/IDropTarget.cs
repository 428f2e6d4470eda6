namespace Kelthorn.Engine;

public interface IDropTarget
{
    /// <summary>Called when a dragged object is dropped on this one.</summary>
    void OnDrop(PointerEvent pointer);
}
