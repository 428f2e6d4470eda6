namespace Kelthorn.Level;

/// <summary>
/// An obstacle that is notified whenever it leaves a certain point of its route, the <see cref="SpotController.AnnouncedPivot"/>.
/// </summary>
public interface ILineTransportListener
{
    void OnLineTransportStarted();
}
