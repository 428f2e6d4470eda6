namespace Kelthorn.Customization;

public interface IDroppable
{
    bool CanDrop { get; }

    bool IsDropped { get; }

    /// <summary>Drops the item. Returns false if it can't fall off or has already been dropped.</summary>
    bool Drop();
}
