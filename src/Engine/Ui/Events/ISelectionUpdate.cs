namespace Kelthorn.Engine;

public interface ISelectionUpdate
{
    /// <summary>Every frame while selected. True if it took what the keyboard did, as a text field does: then the keys don't also move the selection.</summary>
    bool OnUpdateSelected();
}
