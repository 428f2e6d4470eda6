using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>
/// Exits the program if an error prevents the game from starting, rather than leaving the player stuck on the loading page. Errors in
/// content files cause an immediate exit. After any other error, the game gets some time to finish starting.
/// </summary>
internal sealed class StartupWatchdog : Component
{
    /// <summary>Time the game has to finish starting after an error, in seconds. Starts over when a popup closes.</summary>
    private const double StartTimeout = 20;

    private Exception? error;

    /// <summary>When the timeout started, in seconds of real time.</summary>
    private double timeoutStart;

    /// <summary>Whether a popup is open. The timeout doesn't run while the player is reading it.</summary>
    private static bool IsPopupOpen => !OverlayPopupController.I.HasNoActivePopup();

    protected override void OnCreated()
    {
        Object.MakePersistent();
        Listen(() => Log.ExceptionLogged += OnException, () => Log.ExceptionLogged -= OnException);
    }

    protected override void OnFrame()
    {
        if (UITransitionEffect.I is { IsShown: false, IsPlaying: false }) Object.Destroy();
        else if (error is null || IsPopupOpen) timeoutStart = Time.UnscaledNow;
        else if (Time.UnscaledNow > timeoutStart + StartTimeout) Stage.Platform.Fail(error);
    }

    private void OnException(Exception exception)
    {
        error ??= exception;
        if (ContentException.FindIn(exception) is { } contentError) Stage.Platform.Fail(contentError);
    }
}
