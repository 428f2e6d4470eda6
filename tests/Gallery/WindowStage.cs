using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Gallery;

/// <summary>Plays an entry's simulated input in a window, at the speed of a real player.</summary>
/// <param name="stage">Stage that the window shows.</param>
/// <param name="show">Runs a frame with additional input. Returns false once the window is closed.</param>
internal sealed class WindowStage(Stage stage, Func<InputEvent[], bool> show) : HeadlessStage(stage)
{
    public override void Run(double seconds, params ReadOnlySpan<InputEvent> events) => Frame(seconds, events);

    /// <summary>Runs frames for a length of time.</summary>
    /// <param name="seconds">Time in seconds. At least one frame runs.</param>
    /// <param name="events">Input for the first frame.</param>
    /// <exception cref="OperationCanceledException">The window was closed.</exception>
    public override void Frame(double seconds = FrameLength, params ReadOnlySpan<InputEvent> events)
    {
        double end = Time.UnscaledNow + seconds - FrameLength / 2; // stops at the frame closest to the requested time
        InputEvent[] input = [.. events.ToArray().Select(Fit)];
        do
        {
            if (!show(input)) throw new OperationCanceledException("The window was closed.");
            input = [];
        }
        while (Time.UnscaledNow < end);
    }

    /// <summary>Scales the position of simulated input from the default canvas to the size of the window.</summary>
    private InputEvent Fit(InputEvent happened) => happened switch
    {
        InputEvent.PointerMoved pointer => pointer with { At = Fit(pointer.At) },
        InputEvent.MouseButton button => button with { At = Fit(button.At) },
        InputEvent.Finger finger => finger with { At = Fit(finger.At) },
        _ => happened,
    };

    private Vector2 Fit(Vector2 at) => at * Stage.Screen.Size / new Vector2(Style.W, Style.H);
}
