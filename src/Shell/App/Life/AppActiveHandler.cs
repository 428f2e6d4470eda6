using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Tells when the game stood still and when it goes on: when the machine slept, for instance. A window that lost the keyboard or was minimised
/// runs on, so that is no pause.
/// </summary>
public sealed class AppActiveHandler : SingleBehaviour<AppActiveHandler>, IDebugLogger
{
    public bool IsPaused { get; private set; }

    public event Action? Paused;

    public event Action? Resumed;

    public void NotifyAppStatus(bool paused)
    {
        this.LogDebug($"{nameof(NotifyAppStatus)}, application pause status = {IsPaused}");
        IsPaused = paused;
        if (paused) Paused.Raise();
        else Resumed.Raise();
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnPauseChanged(bool paused)
    {
        this.LogDebug($"{nameof(OnPauseChanged)}, pauseStatus = {paused}");
        if (paused != IsPaused) NotifyAppStatus(paused);
    }
}
