using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>Something the player did. Places are in pixels of the picture from its lower left corner, y up.</summary>
public abstract record InputEvent
{
    /// <summary>The mouse pointer is now here.</summary>
    public sealed record PointerMoved(Vector2 At) : InputEvent;

    /// <summary>A mouse button: 0 left, 1 right, 2 middle.</summary>
    public sealed record MouseButton(int Button, bool Down, Vector2 At) : InputEvent;

    /// <summary>Wheel steps: y away from the player, x to the right.</summary>
    public sealed record Wheel(Vector2 Steps) : InputEvent;

    /// <summary>A finger on a touch screen.</summary>
    public sealed record Finger(long Id, TouchPhase Phase, Vector2 At) : InputEvent;

    public sealed record Key(KeyCode Code, bool Down, bool Repeated = false) : InputEvent;

    /// <summary>Text that the keyboard or an input method wrote.</summary>
    public sealed record Text(string Written) : InputEvent;

    /// <summary>A button of game pad 0 or 1.</summary>
    public sealed record PadButton(int Pad, int Button, bool Down) : InputEvent;

    /// <summary>A raw axis of a game pad, -1 to 1.</summary>
    public sealed record PadAxis(int Pad, int Axis, float Value) : InputEvent;
}
