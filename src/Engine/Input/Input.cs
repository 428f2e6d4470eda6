using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>State of the mouse, touch screen, keyboard and gamepads in the current frame.</summary>
public sealed class Input
{
    /// <summary>
    /// Minimum time between a press and a switch to another gamepad, in seconds. Some gamepad tools expose the same device twice, so each
    /// press is followed by a duplicate.
    /// </summary>
    private const float PadEchoSeconds = 0.1f;

    private readonly List<Touch> touches = [];

    /// <summary>Key codes of the keys and gamepad buttons that are currently held down.</summary>
    private readonly HashSet<int> heldKeys = [];
    private readonly HashSet<int> keysPressedThisFrame = [];
    private readonly HashSet<int> keysReleasedThisFrame = [];

    private readonly Dictionary<(int Pad, int Axis), float> axes = [];

    /// <summary>Touch events deferred to the next frame. See <see cref="UpdateTouch"/>.</summary>
    private readonly List<(long Id, TouchPhase Phase, Vector2 Position)> delayedTouches = [];

    /// <summary>IDs of the touches that began in the previous frame.</summary>
    private readonly HashSet<long> recentTouchIds = [];

    private bool multiTouch = true;
    private float secondsSincePadPress = PadEchoSeconds;

    /// <summary>Input events received in the current frame, oldest first.</summary>
    public IReadOnlyList<InputEvent> Events { get; private set; } = [];

    /// <summary>Touches in the current frame, oldest first. Includes fingers that have just been lifted.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Position of the mouse pointer, in pixels from the bottom left corner of the window.</summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>
    /// Mouse wheel movement in the current frame, in notches. Positive y is away from the player, positive x is to the right.
    /// </summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>
    /// Whether several touches are tracked at the same time. If false, additional fingers are ignored until they are lifted.
    /// </summary>
    public bool MultiTouch
    {
        get => multiTouch;
        set
        {
            multiTouch = value;
            if (!value && touches.Count > 1) touches.RemoveRange(1, touches.Count - 1);
        }
    }

    /// <summary>Whether any key or button was pressed, or a finger touched the screen, in the current frame.</summary>
    public bool AnythingPressed { get; private set; }

    /// <summary>Whether the player is typing or holding a key down in the current frame.</summary>
    public bool IsUsingKeyboard =>
        Events.Any(static inputEvent => inputEvent is InputEvent.Key or InputEvent.Text) || heldKeys.Any(static code => code < (int)KeyCode.JoystickButton0);

    /// <summary>Whether the player's most recent press was on a gamepad, rather than on the keyboard, mouse or touch screen.</summary>
    public bool IsUsingPad { get; private set; }

    /// <summary>
    /// Whether a gamepad button was pressed, or a stick or trigger pushed, in the current frame. Holding one doesn't count.
    /// </summary>
    public bool IsPadPressed { get; private set; }

    /// <summary>Index of the most recently used gamepad.</summary>
    public int ActivePad { get; private set; }

    public bool WentDown(KeyCode key) => keysPressedThisFrame.Contains((int)key);

    public bool IsHeld(KeyCode key) => heldKeys.Contains((int)key);

    public bool WentUp(KeyCode key) => keysReleasedThisFrame.Contains((int)key);

    /// <summary>Returns the key code of a button on a specific gamepad, for use with <see cref="IsHeld"/> and similar methods.</summary>
    public static KeyCode PadButton(int pad, int button) => KeyCode.JoystickButton0 + 20 * (pad + 1) + button;

    /// <summary>Returns the position of a gamepad axis, from -1 to 1.</summary>
    public float Axis(int pad, int axis) => axes.GetValueOrDefault((pad, axis));

    internal void BeginFrame(ReadOnlySpan<InputEvent> events, float seconds)
    {
        keysPressedThisFrame.Clear();
        keysReleasedThisFrame.Clear();
        Wheel = default;
        AnythingPressed = false;
        IsPadPressed = false;
        secondsSincePadPress += seconds;

        touches.RemoveAll(t => t.HasEnded);
        recentTouchIds.Clear();
        recentTouchIds.UnionWith(touches.Where(static t => t.Phase == TouchPhase.Began).Select(static t => t.Id));
        for (int i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Stationary, DeltaTime = seconds };

        var due = delayedTouches.ToArray();
        delayedTouches.Clear();
        foreach (var (id, phase, position) in due) UpdateTouch(id, phase, position);

        Events = events.ToArray();
        foreach (var e in events) Process(e);
    }

    private void Process(InputEvent inputEvent)
    {
        switch (inputEvent)
        {
            case InputEvent.PointerMoved e:
                MousePosition = e.Position;
                UpdateTouch(Touch.MouseId, TouchPhase.Moved, e.Position);
                break;
            case InputEvent.MouseButton e:
                MousePosition = e.Position;
                AnythingPressed |= e.Down;
                IsUsingPad = false;
                if (e.Button == 0) UpdateTouch(Touch.MouseId, e.Down ? TouchPhase.Began : TouchPhase.Ended, e.Position);
                break;
            case InputEvent.Wheel e:
                Wheel += e.Steps;
                break;
            case InputEvent.Finger e:
                AnythingPressed |= e.Phase == TouchPhase.Began;
                IsUsingPad = false;
                UpdateTouch(e.Id, e.Phase, e.Position);
                break;
            case InputEvent.Key { Repeated: false } e:
                IsUsingPad = false;
                UpdateKey((int)e.Code, e.Down);
                break;
            case InputEvent.PadButton e:
                if (e.Down) OnPadPressed(e.Pad);
                UpdateKey((int)KeyCode.JoystickButton0 + e.Button, e.Down);
                UpdateKey((int)PadButton(e.Pad, e.Button), e.Down);
                break;
            case InputEvent.PadAxis e:
                if (IsPushed(e.Value) && !IsPushed(Axis(e.Pad, e.Axis))) OnPadPressed(e.Pad);
                axes[(e.Pad, e.Axis)] = e.Value;
                break;
        }

        static bool IsPushed(float axis) => axis is > 0.5f or < -0.5f;
    }

    private void OnPadPressed(int pad)
    {
        IsUsingPad = true;
        IsPadPressed = true;
        if (pad != ActivePad && secondsSincePadPress < PadEchoSeconds) return;
        ActivePad = pad;
        secondsSincePadPress = 0;
    }

    private void UpdateKey(int code, bool down)
    {
        AnythingPressed |= down;
        if (down ? !heldKeys.Add(code) : !heldKeys.Remove(code)) return;
        (down ? keysPressedThisFrame : keysReleasedThisFrame).Add(code);
    }

    /// <summary>
    /// Applies a touch event. A touch has only one phase per frame, so a quick tap or swipe is spread over several frames. An event that
    /// would overwrite a phase too early is deferred to the next frame, and so are all later events of the same touch.
    /// </summary>
    private void UpdateTouch(long id, TouchPhase phase, Vector2 position)
    {
        int index = touches.FindIndex(t => t.Id == id);
        bool isEnd = phase is TouchPhase.Ended or TouchPhase.Canceled;
        bool isEarly = index >= 0 && touches[index].Phase switch
        {
            TouchPhase.Began => phase != TouchPhase.Began,
            TouchPhase.Moved => isEnd && recentTouchIds.Contains(id),
            _ => touches[index].HasEnded,
        };

        if (isEarly || delayedTouches.Exists(it => it.Id == id))
        {
            delayedTouches.Add((id, phase, position));
        }
        else if (index >= 0 && phase != TouchPhase.Began)
        {
            touches[index] = touches[index] with { Position = position, Phase = phase };
        }
        else if (index < 0 && phase == TouchPhase.Began && (multiTouch || touches.TrueForAll(static t => t.HasEnded)))
        {
            touches.Add(new Touch(id, position, phase, 0));
        }
    }
}
