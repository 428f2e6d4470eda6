using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Gallery;

/// <summary>The stage in the window, for what an entry does: there it takes as long as it would for a player.</summary>
/// <param name="stage">That the window shows.</param>
/// <param name="show">Runs a frame in which these things happen; false when the window is closed.</param>
internal sealed class WindowStage(Stage stage, Func<InputEvent[], bool> show) : HeadlessStage(stage)
{
    public override void Run(double seconds, params ReadOnlySpan<InputEvent> events) => Frame(seconds, events);

    public override void Frame(double seconds = FrameLength, params ReadOnlySpan<InputEvent> events)
    {
        double end = Time.UnscaledNow + seconds - FrameLength / 2;
        InputEvent[] happened = [.. events.ToArray().Select(Fit)];
        do
        {
            if (!show(happened)) throw new OperationCanceledException("The window is closed.");
            happened = [];
        }
        while (Time.UnscaledNow < end);
    }

    /// <summary>Entries point at places of a picture of the usual size.</summary>
    private InputEvent Fit(InputEvent happened) => happened switch
    {
        InputEvent.PointerMoved pointer => pointer with { At = Fit(pointer.At) },
        InputEvent.MouseButton button => button with { At = Fit(button.At) },
        InputEvent.Finger finger => finger with { At = Fit(finger.At) },
        _ => happened,
    };

    private Vector2 Fit(Vector2 at) => at * Stage.Screen.Size / new Vector2(Style.W, Style.H);
}
