using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>
/// Ends the program if an error keeps the game from starting, so that the player isn't stuck on the loading page. Errors in content files
/// end it immediately. After any other error, the game still has some time to start.
/// </summary>
internal sealed class StartupWatchdog : Component
{
    /// <summary>How long the game may still take to start after an error, in seconds. The time starts over when a popup closes.</summary>
    private const double StartTimeout = 20;

    private Exception? error;

    /// <summary>When the timeout started, in seconds of real time.</summary>
    private double timeoutStart;

    /// <summary>Whether a popup is open. The player may take any time to answer.</summary>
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
