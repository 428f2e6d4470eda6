namespace Kelthorn.Engine;

/// <summary>
/// A component that can be dragged. If it doesn't use a drag, it can forward the calls to another component, such as an outer scroll view.
/// </summary>
public interface IDraggable
{
    /// <summary>Called when the pointer is pressed, before it is clear whether a drag will follow.</summary>
    void OnDragPossible(PointerEvent pointer) { }

    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer) { }
    void OnEndDrag(PointerEvent pointer) { }
}
