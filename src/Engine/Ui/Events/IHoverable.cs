namespace Kelthorn.Engine;

/// <summary>A component that is notified when the pointer enters or leaves its object or anything below that object.</summary>
public interface IHoverable
{
    void OnPointerEnter(PointerEvent pointer) { }
    void OnPointerExit(PointerEvent pointer) { }
}
