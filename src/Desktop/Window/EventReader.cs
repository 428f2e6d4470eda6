using System.Numerics;
using Kelthorn.Engine;
using SDL;

namespace Kelthorn.Desktop;

/// <summary>Makes the engine's input events of those of the window library.</summary>
internal sealed class EventReader
{
    /// <summary>Key codes leave room for so many.</summary>
    private const int MaxPadButtons = 20;

    /// <summary>In nanoseconds: no finger is as quick on a button, only a touch pad or a program; and none of them presses again as soon.</summary>
    private const ulong ShortClick = 25_000_000, EchoTime = 60_000_000;

    private readonly SDL_JoystickID[] pads = new SDL_JoystickID[2];
    private Vector2 size, mouse;
    private float density = 1;
    private SDL_MouseButtonEvent lastRelease;
    private ulong pressed;
    private bool isEcho, isHeld, isDeaf;

    /// <summary>Of both players; 0 for none.</summary>
    public IReadOnlyList<SDL_JoystickID> Pads => pads;

    /// <param name="pixels">Size of the picture.</param>
    /// <param name="pixelDensity">Pixels to a point of the window, in which the mouse is measured.</param>
    public void Fit((int Width, int Height) pixels, float pixelDensity) => (size, density) = (new(pixels.Width, pixels.Height), pixelDensity);

    public void Read(in SDL_Event e, List<InputEvent> into)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                into.Add(new InputEvent.PointerMoved(mouse = Mouse(e.motion.x, e.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when !IsEcho(e.button):
                mouse = Mouse(e.button.x, e.button.y);
                if (e.button.Button == SDLButton.SDL_BUTTON_LEFT) Hold(e.button.down, into);
                else into.Add(new InputEvent.MouseButton(ButtonOf(e.button.Button), e.button.down, mouse));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                into.Add(new InputEvent.Wheel(new(e.wheel.x, e.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                into.Add(Finger(e.tfinger, TouchPhase.Began));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                into.Add(Finger(e.tfinger, TouchPhase.Moved));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                into.Add(Finger(e.tfinger, TouchPhase.Ended));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                into.Add(Finger(e.tfinger, TouchPhase.Canceled));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                into.Add(new InputEvent.Key((KeyCode)e.key.scancode, e.key.down, e.key.repeat));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when e.text.GetText() is { Length: > 0 } written:
                into.Add(new InputEvent.Text(written));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Add(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                Remove(e.gdevice.which, into);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP when e.gbutton.button < MaxPadButtons:
                Add(e.gbutton.which);
                if (PadOf(e.gbutton.which) is >= 0 and var pressed) into.Add(new InputEvent.PadButton(pressed, e.gbutton.button, e.gbutton.down));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when PadOf(e.gaxis.which) is >= 0 and var pad:
                into.Add(new InputEvent.PadAxis(pad, e.gaxis.axis, Math.Max(-1, e.gaxis.value / (float)short.MaxValue)));
                break;
        }
    }

    /// <summary>
    /// On X11 nobody tells that the mouse was let go over another window, if that one has come forward meanwhile. The window library goes on taking the left button for
    /// pressed and doesn't tell the next press either. So until it has heard of a release, the mouse itself is asked.
    /// </summary>
    /// <param name="isTold">What the library says.</param>
    /// <param name="isDown">What the mouse says.</param>
    /// <param name="isHere">The window is in front, and the mouse in it.</param>
    /// <param name="into">Takes what was missed.</param>
    public void FindMissed(bool isTold, bool isDown, bool isHere, List<InputEvent> into)
    {
        isDeaf = isTold && (isDeaf || !isHere);
        if (isDeaf && (isHere || !isDown)) Hold(isDown, into);
    }

    private void Hold(bool down, List<InputEvent> into)
    {
        if (down == isHeld) return;
        isHeld = down;
        into.Add(new InputEvent.MouseButton(0, down, mouse));
    }

    /// <summary>Where an X11 window manager looks at each press first, the window library tells a very short click twice.</summary>
    private bool IsEcho(in SDL_MouseButtonEvent button)
    {
        if (button.down)
        {
            bool wasShort = lastRelease.timestamp - pressed < ShortClick;
            isEcho = wasShort && button.button == lastRelease.button && button.timestamp - lastRelease.timestamp < EchoTime && (button.x, button.y) == (lastRelease.x, lastRelease.y);
            if (!isEcho) pressed = button.timestamp;
        }
        else if (!isEcho) lastRelease = button;
        return isEcho;
    }

    private Vector2 Mouse(float x, float y) => new(x * density, size.Y - y * density);

    private static int ButtonOf(SDLButton button) => button switch { SDLButton.SDL_BUTTON_LEFT => 0, SDLButton.SDL_BUTTON_RIGHT => 1, SDLButton.SDL_BUTTON_MIDDLE => 2, _ => (int)button - 1 };

    /// <summary>Fingers are numbered from 1, as 0 is the mouse; their places are parts of the window.</summary>
    private InputEvent.Finger Finger(SDL_TouchFingerEvent finger, TouchPhase phase) =>
        new((long)finger.fingerID, phase, new(finger.x * size.X, (1 - finger.y) * size.Y));

    private int PadOf(SDL_JoystickID which) => Array.IndexOf(pads, which);

    /// <summary>The first two are the players' pads. A third one takes the place of one that went as soon as a button of it is pressed.</summary>
    private void Add(SDL_JoystickID which)
    {
        if (PadOf(which) < 0 && PadOf(default) is >= 0 and var free) pads[free] = which;
    }

    private void Remove(SDL_JoystickID which, List<InputEvent> into)
    {
        if (PadOf(which) is not (>= 0 and var pad)) return;
        pads[pad] = default;
        // Nobody will tell that what was held is free now.
        for (int button = 0; button < MaxPadButtons; button++) into.Add(new InputEvent.PadButton(pad, button, false));
        for (int axis = 0; axis < (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT; axis++) into.Add(new InputEvent.PadAxis(pad, axis, 0));
    }
}
