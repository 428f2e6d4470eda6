namespace Kelthorn.Customization;

public interface IDroppable
{
    bool CanDrop { get; }

    bool IsDropped { get; }

    /// <returns>Whether it has fallen off now.</returns>
    bool Drop();
}
