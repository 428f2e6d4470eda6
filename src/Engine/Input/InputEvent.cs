using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// An event from the mouse, touch screen, keyboard or a gamepad. Positions are in pixels from the bottom left corner of the window.
/// </summary>
public abstract record InputEvent
{
    /// <summary>The mouse pointer has moved.</summary>
    public sealed record PointerMoved(Vector2 Position) : InputEvent;

    /// <summary>A mouse button was pressed or released. Button 0 is left, 1 is right and 2 is middle.</summary>
    public sealed record MouseButton(int Button, bool Down, Vector2 Position) : InputEvent;

    /// <summary>The mouse wheel was turned, in notches. Positive y is away from the player, positive x is to the right.</summary>
    public sealed record Wheel(Vector2 Steps) : InputEvent;

    /// <summary>A finger touched the screen, moved or was lifted.</summary>
    public sealed record Finger(long Id, TouchPhase Phase, Vector2 Position) : InputEvent;

    public sealed record Key(KeyCode Code, bool Down, bool Repeated = false) : InputEvent;

    /// <summary>Text was entered with the keyboard or an input method.</summary>
    public sealed record Text(string Value) : InputEvent;

    /// <summary>A button on gamepad 0 or 1 was pressed or released.</summary>
    public sealed record PadButton(int Pad, int Button, bool Down) : InputEvent;

    /// <summary>A stick or trigger on gamepad 0 or 1 was moved. The value ranges from -1 to 1, with no dead zone applied.</summary>
    public sealed record PadAxis(int Pad, int Axis, float Value) : InputEvent;
}
