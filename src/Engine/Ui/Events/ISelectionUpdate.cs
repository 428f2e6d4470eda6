namespace Kelthorn.Engine;

public interface ISelectionUpdate
{
    /// <summary>
    /// Called every frame while this object is selected. Return true if the object has consumed the keyboard input, as a text field does.
    /// The keys then don't move the selection.
    /// </summary>
    bool OnUpdateSelected();
}
