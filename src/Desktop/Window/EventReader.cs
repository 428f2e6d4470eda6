using System.Numerics;
using Kelthorn.Engine;
using SDL;

namespace Kelthorn.Desktop;

/// <summary>Converts SDL events into the engine's input events.</summary>
internal sealed class EventReader
{
    /// <summary>Maximum number of buttons per gamepad. The engine has no key codes for more.</summary>
    private const int MaxPadButtons = 20;

    /// <summary>
    /// Maximum duration of a click that SDL may report twice, in nanoseconds. Only touchpads and automated input produce such short clicks,
    /// not a finger on a mouse button.
    /// </summary>
    private const ulong MaxEchoedClickDuration = 25_000_000;

    /// <summary>Maximum time between a click and its duplicate, in nanoseconds. Real clicks are further apart.</summary>
    private const ulong MaxEchoDelay = 60_000_000;

    private readonly SDL_JoystickID[] pads = new SDL_JoystickID[2];
    private Vector2 size;
    private Vector2 mousePosition;
    private float density = 1;

    private SDL_MouseButtonEvent lastRelease;
    private ulong lastPressTime;
    private bool isEcho;

    /// <summary>Whether the left mouse button is pressed, according to the events that the game has received.</summary>
    private bool isLeftButtonDown;

    /// <summary>Whether SDL has missed the release of the left mouse button.</summary>
    private bool hasMissedRelease;

    /// <summary>SDL gamepad IDs of the two players. The ID is 0 for a player without a gamepad.</summary>
    public IReadOnlyList<SDL_JoystickID> Pads => pads;

    /// <summary>Updates the window size and pixel density, which are used to convert pointer positions.</summary>
    /// <param name="pixels">Size of the window's content, in pixels.</param>
    /// <param name="pixelDensity">Number of pixels per logical unit. SDL measures the mouse position in logical units.</param>
    public void SetWindowSize((int Width, int Height) pixels, float pixelDensity)
    {
        size = new(pixels.Width, pixels.Height);
        density = pixelDensity;
    }

    /// <summary>Converts an SDL event and adds the result to a list. Events that the game doesn't use are ignored.</summary>
    public void Convert(in SDL_Event e, List<InputEvent> results)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                results.Add(new InputEvent.PointerMoved(mousePosition = ToPixels(e.motion.x, e.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when !IsEcho(e.button):
                mousePosition = ToPixels(e.button.x, e.button.y);
                if (e.button.Button == SDLButton.SDL_BUTTON_LEFT) SetLeftButton(e.button.down, results);
                else results.Add(new InputEvent.MouseButton(ConvertButton(e.button.Button), e.button.down, mousePosition));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                results.Add(new InputEvent.Wheel(new(e.wheel.x, e.wheel.y)));
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                results.Add(ConvertTouch(e.tfinger, TouchPhase.Began));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                results.Add(ConvertTouch(e.tfinger, TouchPhase.Moved));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                results.Add(ConvertTouch(e.tfinger, TouchPhase.Ended));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                results.Add(ConvertTouch(e.tfinger, TouchPhase.Canceled));
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                results.Add(new InputEvent.Key(ConvertKey(e.key), e.key.down, e.key.repeat));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when e.text.GetText() is { Length: > 0 } written:
                results.Add(new InputEvent.Text(written));
                break;

            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                AssignPad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                RemovePad(e.gdevice.which, results);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP when e.gbutton.button < MaxPadButtons:
                AssignPad(e.gbutton.which);
                if (FindPlayer(e.gbutton.which) is >= 0 and var player)
                    results.Add(new InputEvent.PadButton(player, e.gbutton.button, e.gbutton.down));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when FindPlayer(e.gaxis.which) is >= 0 and var pad:
                results.Add(new InputEvent.PadAxis(pad, e.gaxis.axis, Math.Max(-1, e.gaxis.value / (float)short.MaxValue)));
                break;
        }
    }

    /// <summary>
    /// Corrects the state of the left mouse button if SDL has missed its release. On X11, this happens if the button is released over
    /// another window that has since come to the front. SDL then also misses the next press. Until SDL notices a release, this method
    /// relies on the actual state of the button.
    /// </summary>
    /// <param name="isDownInSdl">Whether the button is pressed according to SDL.</param>
    /// <param name="isActuallyDown">Whether the button is actually pressed.</param>
    /// <param name="isPointerInWindow">Whether the window has the focus and the pointer is inside it.</param>
    /// <param name="results">List that receives the missed event, if there is one.</param>
    public void CorrectLeftButton(bool isDownInSdl, bool isActuallyDown, bool isPointerInWindow, List<InputEvent> results)
    {
        hasMissedRelease = isDownInSdl && (hasMissedRelease || !isPointerInWindow);
        if (hasMissedRelease && (isPointerInWindow || !isActuallyDown)) SetLeftButton(isActuallyDown, results);
    }

    /// <summary>Adds an input event for the left mouse button if the button's state has changed.</summary>
    private void SetLeftButton(bool down, List<InputEvent> results)
    {
        if (down == isLeftButtonDown) return;
        isLeftButtonDown = down;
        results.Add(new InputEvent.MouseButton(0, down, mousePosition));
    }

    /// <summary>
    /// Whether an event is a duplicate of the previous click. SDL reports very short clicks twice if an X11 window manager intercepts each
    /// press.
    /// </summary>
    private bool IsEcho(in SDL_MouseButtonEvent button)
    {
        if (button.down)
        {
            bool wasShort = lastRelease.timestamp - lastPressTime < MaxEchoedClickDuration;
            isEcho = wasShort
                && button.button == lastRelease.button
                && button.timestamp - lastRelease.timestamp < MaxEchoDelay
                && (button.x, button.y) == (lastRelease.x, lastRelease.y);
            if (!isEcho) lastPressTime = button.timestamp;
        }
        else if (!isEcho) lastRelease = button;

        return isEcho;
    }

    /// <summary>
    /// Converts an SDL key to the engine's key code. Letters are identified by their label. Otherwise, Ctrl+A would be Ctrl+Q on French
    /// keyboards.
    /// </summary>
    private static KeyCode ConvertKey(in SDL_KeyboardEvent key) =>
        key.key is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? KeyCode.A + (int)(key.key - SDL_Keycode.SDLK_A) : (KeyCode)key.scancode;

    /// <summary>Converts a mouse position from logical units to pixels, with the origin in the bottom left corner.</summary>
    private Vector2 ToPixels(float x, float y) => new(x * density, size.Y - y * density);

    /// <summary>
    /// Converts an SDL mouse button to the engine's button index: 0 is the left button, 1 the right and 2 the middle one.
    /// </summary>
    private static int ConvertButton(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => 0,
        SDLButton.SDL_BUTTON_RIGHT => 1,
        SDLButton.SDL_BUTTON_MIDDLE => 2,
        _ => (int)button - 1,
    };

    /// <summary>
    /// Converts a touch event. SDL gives positions as fractions of the window size. SDL's finger IDs start at 1, so they don't clash with
    /// the mouse, which has ID 0.
    /// </summary>
    private InputEvent.Finger ConvertTouch(SDL_TouchFingerEvent finger, TouchPhase phase) =>
        new((long)finger.fingerID, phase, new(finger.x * size.X, (1 - finger.y) * size.Y));

    /// <summary>
    /// Returns the index (0 or 1) of the player using a gamepad, or -1 if nobody uses it. Pass 0 to find a player without a gamepad.
    /// </summary>
    private int FindPlayer(SDL_JoystickID padId) => Array.IndexOf(pads, padId);

    /// <summary>
    /// Assigns a gamepad to the first player without one, if there is one. Also called when a gamepad button is pressed, so that a third
    /// gamepad can replace a disconnected one.
    /// </summary>
    private void AssignPad(SDL_JoystickID padId)
    {
        if (FindPlayer(padId) < 0 && FindPlayer(default) is >= 0 and var free) pads[free] = padId;
    }

    private void RemovePad(SDL_JoystickID padId, List<InputEvent> results)
    {
        if (FindPlayer(padId) is not (>= 0 and var pad)) return;
        pads[pad] = default;

        // SDL doesn't report that held buttons and sticks are released.
        for (int button = 0; button < MaxPadButtons; button++) results.Add(new InputEvent.PadButton(pad, button, false));
        for (int axis = 0; axis < (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT; axis++) results.Add(new InputEvent.PadAxis(pad, axis, 0));
    }
}
