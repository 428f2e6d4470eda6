using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Reports interruptions of the game, such as the computer going to sleep. <see cref="Paused"/> and <see cref="Resumed"/> are both raised
/// after the interruption, one right after the other. Minimising the window or switching to another one isn't an interruption.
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
