namespace Kelthorn.Engine;

/// <summary>Can be dragged. Who declines a drag hands the calls on to another component's.</summary>
public interface IDraggable
{
    /// <summary>Pressed: a drag may follow.</summary>
    void OnDragPossible(PointerEvent pointer) { }
    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer) { }
    void OnEndDrag(PointerEvent pointer) { }
}
