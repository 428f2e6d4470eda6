namespace Kelthorn.Level;

/// <summary>An obstacle that is notified when its carrier leaves the <see cref="SpotController.AnnouncedPivot"/>.</summary>
public interface ILineTransportListener
{
    void OnLineTransportStarted();
}
