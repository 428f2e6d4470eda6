namespace Kelthorn.Engine;

/// <summary>A component whose object can be selected. Keys and game pads act on the selected object.</summary>
public interface ISelectable
{
    void OnSelect() { }
    void OnDeselect() { }
}
