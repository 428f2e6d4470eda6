namespace Kelthorn.Engine;

/// <summary>
/// A component that is notified when the pointer enters or leaves its object. All descendants count as part of the object.
/// </summary>
public interface IHoverable
{
    void OnPointerEnter(PointerEvent pointer) { }
    void OnPointerExit(PointerEvent pointer) { }
}
