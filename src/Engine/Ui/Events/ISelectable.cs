namespace Kelthorn.Engine;

/// <summary>A component whose object can be selected. The selected object receives keyboard and gamepad input.</summary>
public interface ISelectable
{
    void OnSelect() { }
    void OnDeselect() { }
}
