/*
 * Checks how EventReader turns SDL events into the engine's input events. Read fills in an SDL
 * event and passes it to Convert, which appends its results to the shared list that the assertions
 * compare. The reader keeps state between calls, such as pressed buttons and connected gamepads,
 * so SetUp creates a new one for each test and the order of calls within a test matters.
 * CorrectLeftButton adds to the same list when SDL's view of the button differs from its actual
 * state.
 */
using System.Numerics;
using Kelthorn.Engine;
using SDL;

namespace Kelthorn.Desktop.Tests;

public sealed class EventReaderTest
{
    private readonly List<InputEvent> events = [];
    private EventReader reader = null!;

    [SetUp]
    public void SetUp()
    {
        // A window of 800 x 450 points on a display with two pixels per point.
        reader = new EventReader();
        reader.SetWindowSize((1600, 900), 2);
        events.Clear();
    }

    /// <summary>
    /// SDL_Event is a struct, so the callback changes a copy and has to return it.
    /// </summary>
    private void Read(SDL_EventType type, Func<SDL_Event, SDL_Event> fill) => reader.Convert(fill(new SDL_Event { type = (uint)type }), events);

    [Test]
    public void PositionsArePixelsFromTheBottomLeftCorner()
    {
        // SDL counts points from the top, so the position is (100 * 2, 900 - 50 * 2) = (200, 800).
        // Its button 3, the right one, becomes button 1.
        Read(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, e => { (e.button.x, e.button.y, e.button.button, e.button.down) = (100, 50, 3, true); return e; });
        // Finger positions are fractions of the window: 0.25 * 1600 = 400 and 900 - 0.1 * 900 =
        // 810.
        Read(SDL_EventType.SDL_EVENT_FINGER_MOTION, e => { (e.tfinger.x, e.tfinger.y, e.tfinger.fingerID) = (0.25f, 0.1f, (SDL_FingerID)7); return e; });
        Assert.That(events, Is.EqualTo(new InputEvent[]
        {
            new InputEvent.MouseButton(1, true, new(200, 800)),
            new InputEvent.Finger(7, TouchPhase.Moved, new Vector2(400, 810)),
        }));
    }

    /// <summary>
    /// The pause runs from the release to the next press. In the second case the presses are 15 +
    /// 31 = 46 ms apart and count as one click, while in the last they are 40 + 35 = 75 ms apart
    /// and count as two.
    /// </summary>
    [TestCase(0.2, 0.4, 1, TestName = "A click that is reported twice counts once")]
    [TestCase(15, 31, 1, TestName = "A click that is reported twice counts once even on a busy machine")]
    [TestCase(0.2, 90, 2, TestName = "Two taps on a touchpad are two clicks")]
    [TestCase(40, 35, 2, TestName = "Two quick presses of the mouse button are two clicks")]
    public void ShortClicks(double pressMilliseconds, double pauseMilliseconds, int clicks)
    {
        double now = 5000;
        for (int i = 0; i < 2; i++, now += pauseMilliseconds)
        {
            SendButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, down: true);
            now += pressMilliseconds;
            SendButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, down: false);
        }
        // A click consists of a press and a release, and a repeated click must leave neither in
        // the list.
        Assert.That(events, Has.Count.EqualTo(2 * clicks));

        // SDL timestamps are in nanoseconds, hence the factor of a million.
        void SendButton(SDL_EventType type, bool down) => Read(type, e =>
        {
            (e.button.button, e.button.down, e.button.timestamp) = (1, down, (ulong)(now * 1e6));
            return e;
        });
    }

    [Test]
    public void APlayerCanClickAgainAfterAReleaseOverAnotherWindow()
    {
        SendButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, down: true);
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: true, isPointerInWindow: true, events);
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: true, isPointerInWindow: false, events);
        // The button was released outside the window and SDL still reports it as down, so the
        // reader has to supply the missing release.
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: false, isPointerInWindow: false, events);
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: true, isPointerInWindow: false, events);          // the player clicks in the other window
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: false, isPointerInWindow: true, events);
        // SDL never noticed the release and therefore sends no new press. The reader has to supply
        // it, this time because the pointer is in the window.
        reader.CorrectLeftButton(isDownInSdl: true, isActuallyDown: true, isPointerInWindow: true, events);
        SendButton(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, down: false);
        // Both states agree again, so nothing may be added after the release from SDL.
        reader.CorrectLeftButton(isDownInSdl: false, isActuallyDown: false, isPointerInWindow: true, events);
        Assert.That(events.Select(static e => ((InputEvent.MouseButton)e).Down), Is.EqualTo(new[] { true, false, true, false }));

        void SendButton(SDL_EventType type, bool down) => Read(type, e => { (e.button.button, e.button.down) = (1, down); return e; });
    }

    /// <summary>
    /// Only the scancode is set here and the key label stays empty, so the result depends on the
    /// position alone.
    /// </summary>
    [TestCase(SDL_Scancode.SDL_SCANCODE_A, KeyCode.A)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_0, KeyCode.Digit0)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_ESCAPE, KeyCode.Escape)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_F12, KeyCode.F12)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_UP, KeyCode.Up)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_PAGEDOWN, KeyCode.PageDown)]
    [TestCase(SDL_Scancode.SDL_SCANCODE_RALT, KeyCode.RightAlt)]
    public void KeysAreIdentifiedByTheirPositionOnTheKeyboard(SDL_Scancode key, KeyCode code)
    {
        Read(SDL_EventType.SDL_EVENT_KEY_DOWN, e => { (e.key.scancode, e.key.down) = (key, true); return e; });
        Assert.That(events, Is.EqualTo(new[] { new InputEvent.Key(code, true) }));
    }

    /// <summary>On a French keyboard, the A is where an American keyboard has the Q.</summary>
    [Test]
    public void LettersAreIdentifiedByTheirLabel()
    {
        // The position says Q and the label says A. For letters the label must win.
        Read(SDL_EventType.SDL_EVENT_KEY_DOWN, e =>
        {
            (e.key.scancode, e.key.key, e.key.down) = (SDL_Scancode.SDL_SCANCODE_Q, SDL_Keycode.SDLK_A, true);
            return e;
        });
        Assert.That(events, Is.EqualTo(new[] { new InputEvent.Key(KeyCode.A, true) }));
    }

    [Test]
    public void AThirdGamepadReplacesADisconnectedOne()
    {
        void SendPadEvent(SDL_EventType type, uint padId) => Read(type, e => { e.gdevice.which = (SDL_JoystickID)padId; return e; });
        void Press(uint padId, byte button) => Read(SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN, e =>
        {
            (e.gbutton.which, e.gbutton.button, e.gbutton.down) = ((SDL_JoystickID)padId, button, true);
            return e;
        });

        // The first two gamepads take the indices 0 and 1. The third finds no free place, so its
        // button press below is ignored.
        foreach (uint padId in new uint[] { 11, 12, 13 }) SendPadEvent(SDL_EventType.SDL_EVENT_GAMEPAD_ADDED, padId);
        Press(12, 3);
        Press(13, 4);
        Assert.That(events, Is.EqualTo(new[] { new InputEvent.PadButton(1, 3, true) }));

        // Button 3 is still held when its gamepad disappears, so a release must be reported or it
        // would remain pressed.
        SendPadEvent(SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED, 12);
        Assert.That(events, Does.Contain(new InputEvent.PadButton(1, 3, false)));

        events.Clear();
        Press(13, 4);
        Press(11, 5);
        // Gamepad 13 has taken over index 1, while gamepad 11 keeps index 0.
        Assert.That(events, Is.EqualTo(new[] { new InputEvent.PadButton(1, 4, true), new InputEvent.PadButton(0, 5, true) }));
    }
}
