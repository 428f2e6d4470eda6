using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Gallery;

/// <summary>Stage that plays an entry's simulated input in a window, in real time.</summary>
/// <param name="stage">The stage shown in the window.</param>
/// <param name="runFrame">Runs a frame with the given simulated input. Returns false once the window is closed.</param>
internal sealed class WindowStage(Stage stage, Func<InputEvent[], bool> runFrame) : HeadlessStage(stage)
{
    public override void Run(double seconds, params ReadOnlySpan<InputEvent> events) => Frame(seconds, events);

    /// <summary>Runs frames until the given time has passed.</summary>
    /// <param name="seconds">Time to run, in seconds. At least one frame runs.</param>
    /// <param name="events">Input for the first frame.</param>
    /// <exception cref="OperationCanceledException">The window was closed.</exception>
    public override void Frame(double seconds = FrameLength, params ReadOnlySpan<InputEvent> events)
    {
        double end = Time.UnscaledNow + seconds - FrameLength / 2; // stops at the frame closest to the requested time
        InputEvent[] input = [.. events.ToArray().Select(ScaleToWindow)];
        do
        {
            if (!runFrame(input)) throw new OperationCanceledException("The window was closed.");
            input = [];
        }
        while (Time.UnscaledNow < end);
    }

    /// <summary>Scales the position in a simulated input event from the default canvas size to the window size.</summary>
    private InputEvent ScaleToWindow(InputEvent inputEvent) => inputEvent switch
    {
        InputEvent.PointerMoved pointer => pointer with { Position = ScaleToWindow(pointer.Position) },
        InputEvent.MouseButton button => button with { Position = ScaleToWindow(button.Position) },
        InputEvent.Finger finger => finger with { Position = ScaleToWindow(finger.Position) },
        _ => inputEvent,
    };

    private Vector2 ScaleToWindow(Vector2 position) => position * Stage.Screen.Size / new Vector2(Style.W, Style.H);
}
