namespace Kelthorn.Engine;

public interface IClickable
{
    /// <summary>Pressed and let go on this object, with no drag in between.</summary>
    void OnPointerClick(PointerEvent pointer);
}
