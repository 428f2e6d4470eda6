using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>
/// An error while the game starts must not leave the player before a loading page that never ends. A fault in the game's files ends the program at once, any
/// other error if the first page doesn't come after it. The page's coming ends the watch.
/// </summary>
internal sealed class StartWatch : Component
{
    private const double StartTimeout = 20;

    private Exception? error;
    private double since;

    /// <summary>The player may take his time to answer.</summary>
    private static bool IsAsked => !OverlayPopupController.I.HasNoActivePopup();

    protected override void OnCreated()
    {
        Object.Keep();
        Listen(() => Log.Faulted += Note, () => Log.Faulted -= Note);
    }

    protected override void OnFrame()
    {
        if (UITransitionEffect.I is { IsShown: false, IsPlaying: false }) Object.Destroy();
        else if (error is null || IsAsked) since = Time.UnscaledNow;
        else if (Time.UnscaledNow > since + StartTimeout) Stage.Platform.Fail(error);
    }

    private void Note(Exception fault)
    {
        error ??= fault;
        if (ContentException.FindIn(fault) is { } torn) Stage.Platform.Fail(torn);
    }
}
