namespace Kelthorn.Engine;

public interface IClickable
{
    /// <summary>Called when the pointer is pressed and released on this object, without a drag in between.</summary>
    void OnPointerClick(PointerEvent pointer);
}
