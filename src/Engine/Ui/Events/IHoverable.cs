namespace Kelthorn.Engine;

/// <summary>The pointer is over this object or something below it.</summary>
public interface IHoverable
{
    void OnPointerEnter(PointerEvent pointer) { }
    void OnPointerExit(PointerEvent pointer) { }
}
