namespace Kelthorn.Engine;

/// <summary>
/// A component that handles drags. It can forward a drag that it doesn't use to another component, such as an outer scroll view.
/// </summary>
public interface IDraggable
{
    /// <summary>Called when the pointer is pressed, before it is clear whether a drag will follow.</summary>
    void OnDragPossible(PointerEvent pointer) { }

    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer) { }
    void OnEndDrag(PointerEvent pointer) { }
}
