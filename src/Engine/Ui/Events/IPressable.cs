namespace Kelthorn.Engine;

public interface IPressable
{
    void OnPointerDown(PointerEvent pointer) { }

    /// <summary>
    /// Called when a press ends: the pointer is released anywhere, another object is dragged instead, or the press is cancelled.
    /// </summary>
    void OnPointerUp(PointerEvent pointer) { }
}
