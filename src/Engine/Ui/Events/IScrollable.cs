namespace Kelthorn.Engine;

public interface IScrollable
{
    void OnScroll(PointerEvent pointer);
}
