namespace Kelthorn.Level;

/// <summary>
/// An obstacle that is notified whenever it leaves the <see cref="SpotController.AnnouncedPivot"/>, a waypoint on its route.
/// </summary>
public interface ILineTransportListener
{
    void OnLineTransportStarted();
}
