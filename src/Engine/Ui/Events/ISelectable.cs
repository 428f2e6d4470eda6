namespace Kelthorn.Engine;

/// <summary>Can be the one element that keys and game pads act on.</summary>
public interface ISelectable
{
    void OnSelect() { }
    void OnDeselect() { }
}
