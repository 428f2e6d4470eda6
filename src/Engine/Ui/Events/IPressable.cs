namespace Kelthorn.Engine;

public interface IPressable
{
    void OnPointerDown(PointerEvent pointer) { }

    /// <summary>Let go anywhere, or taken away by a drag.</summary>
    void OnPointerUp(PointerEvent pointer) { }
}
