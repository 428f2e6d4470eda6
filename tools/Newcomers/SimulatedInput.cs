using System.Numerics;
using Kelthorn.Engine;

namespace Kelthorn.Tools.Newcomers;

/// <summary>Simulates mouse, keyboard and gamepad input. Game time passes during each action.</summary>
/// <param name="runGame">Runs the game for the given number of seconds, with the given input events in the first frame.</param>
internal sealed class SimulatedInput(Action<double, InputEvent[]> runGame)
{
    /// <summary>Time between two input events, such as pressing and releasing a button, in seconds.</summary>
    private const double InputSeconds = 0.08;

    /// <summary>Time between two pointer positions during a drag, in seconds.</summary>
    private const double DragStepSeconds = 0.02;

    private const int StickX = 0, StickY = 1, Trigger = 5;
    private const int ButtonA = 0, ButtonB = 1, ButtonX = 2;

    public Device Device { get; set; }

    /// <summary>Whether a click at the centre of an element would reach the element or one of its children.</summary>
    public static bool CanClick(RectTransform rect) => EventSystem.Current.FindFirst(Canvas.CenterOf(rect)) is { } hit && hit.Object.Transform.IsWithin(rect);

    public void Click(RectTransform rect) => Click(Canvas.CenterOf(rect));

    public void Click(Vector2 at)
    {
        runGame(InputSeconds, [new InputEvent.PointerMoved(at)]);
        runGame(InputSeconds, [new InputEvent.MouseButton(0, true, at)]);
        runGame(InputSeconds, [new InputEvent.MouseButton(0, false, at)]);
    }

    /// <summary>
    /// Drags the pointer to another position and holds it there for <paramref name="hold"/> seconds before releasing the button.
    /// </summary>
    public void Drag(Vector2 from, Vector2 to, double hold = 0.1)
    {
        const int steps = 15;
        runGame(InputSeconds, [new InputEvent.PointerMoved(from)]);
        runGame(InputSeconds, [new InputEvent.MouseButton(0, true, from)]);
        for (int i = 1; i <= steps; i++) runGame(DragStepSeconds, [new InputEvent.PointerMoved(Vector2.Lerp(from, to, i / (float)steps))]);
        runGame(hold, []);
        // A real hand never keeps the mouse perfectly still.
        runGame(InputSeconds, [new InputEvent.MouseButton(0, false, to), new InputEvent.PointerMoved(to + Vector2.One)]);
    }

    public void Type(string text) => runGame(InputSeconds, [new InputEvent.Text(text)]);

    /// <summary>Moves the keyboard or gamepad focus.</summary>
    /// <param name="direction">One of the arrow keys.</param>
    public void Move(KeyCode direction)
    {
        if (Device == Device.Keys)
        {
            Key(direction);
            return;
        }

        int axis = direction is KeyCode.Left or KeyCode.Right ? StickX : StickY;
        runGame(InputSeconds, [new InputEvent.PadAxis(0, axis, direction is KeyCode.Right or KeyCode.Down ? 1 : -1)]);
        runGame(InputSeconds, [new InputEvent.PadAxis(0, axis, 0)]);
    }

    public void Confirm()
    {
        if (Device == Device.Pad) Button(ButtonA);
        else Key(KeyCode.Enter);
    }

    public void GoBack()
    {
        if (Device == Device.Pad) Button(ButtonB);
        else Key(KeyCode.Escape);
    }

    public void Key(KeyCode key)
    {
        runGame(InputSeconds, [new InputEvent.Key(key, true)]);
        runGame(InputSeconds, [new InputEvent.Key(key, false)]);
    }

    /// <summary>
    /// Shoots with the gamepad: aims with the stick, draws the bow with the trigger, then presses a button to release the arrow.
    /// </summary>
    /// <param name="angle">Direction of the shot, in radians anticlockwise from the x axis.</param>
    /// <param name="pull">How far to draw the bow, from 0 to 1.</param>
    /// <param name="hold">How long to aim before shooting, in seconds.</param>
    public void Shoot(float angle, float pull, double hold)
    {
        runGame(InputSeconds, [
            new InputEvent.PadAxis(0, StickX, MathF.Cos(angle)),
            new InputEvent.PadAxis(0, StickY, -MathF.Sin(angle)),
            new InputEvent.PadAxis(0, Trigger, pull),
        ]);
        runGame(hold, []);
        Button(ButtonX);
        runGame(InputSeconds, [new InputEvent.PadAxis(0, StickX, 0), new InputEvent.PadAxis(0, StickY, 0), new InputEvent.PadAxis(0, Trigger, 0)]);
    }

    private void Button(int button)
    {
        runGame(InputSeconds, [new InputEvent.PadButton(0, button, true)]);
        runGame(InputSeconds, [new InputEvent.PadButton(0, button, false)]);
    }
}

internal enum Device
{
    Mouse,
    Keys,
    Pad,
}
