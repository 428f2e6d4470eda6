using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>What the player's devices do in the current frame.</summary>
public sealed class Input
{
    /// <summary>Seconds in which nobody takes up another pad. Some helper programs show a pad a second time, and each press of it comes twice.</summary>
    private const float PadEcho = 0.1f;

    private readonly List<Touch> touches = [];
    private readonly HashSet<int> held = [], wentDown = [], wentUp = [];
    private readonly Dictionary<(int Pad, int Axis), float> axes = [];
    private readonly List<(long Id, TouchPhase Phase, Vector2 At)> waiting = [];
    private readonly HashSet<long> newTouches = [];              // fingers that were put down in the frame before
    private bool multiTouch = true;
    private float sincePadPressed = PadEcho;

    /// <summary>The events of this frame, in order.</summary>
    public IReadOnlyList<InputEvent> Events { get; private set; } = [];

    /// <summary>Fingers that are down or were lifted in this frame, oldest first.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    public Vector2 MousePosition { get; private set; }

    public Vector2 Wheel { get; private set; }

    /// <summary>Whether more than one finger counts; those that come while it is off are ignored until they are lifted.</summary>
    public bool MultiTouch
    {
        get => multiTouch;
        set
        {
            multiTouch = value;
            if (!value && touches.Count > 1) touches.RemoveRange(1, touches.Count - 1);
        }
    }

    /// <summary>A key, button or finger went down in this frame.</summary>
    public bool AnythingPressed { get; private set; }

    /// <summary>The keyboard was used in this frame, also if a key is only held.</summary>
    public bool HasKeyboard => Events.Any(static happened => happened is InputEvent.Key or InputEvent.Text) || held.Any(static code => code < (int)KeyCode.JoystickButton0);

    /// <summary>The player's last press was on a game pad.</summary>
    public bool IsPadInHand { get; private set; }

    /// <summary>A game pad came into the player's hand in this frame, or was pressed again. A stick or trigger that stays pushed says nothing more.</summary>
    public bool IsPadPressed { get; private set; }

    /// <summary>The pad that was pressed last.</summary>
    public int ActivePad { get; private set; }

    public bool WentDown(KeyCode key) => wentDown.Contains((int)key);

    public bool IsHeld(KeyCode key) => held.Contains((int)key);

    public bool WentUp(KeyCode key) => wentUp.Contains((int)key);

    /// <summary>Code for a button of one pad, for use with <see cref="WentDown"/> and its kin.</summary>
    public static KeyCode PadButton(int pad, int button) => KeyCode.JoystickButton0 + 20 * (pad + 1) + button;

    /// <summary>-1 to 1.</summary>
    public float Axis(int pad, int axis) => axes.GetValueOrDefault((pad, axis));

    internal void BeginFrame(ReadOnlySpan<InputEvent> events, float seconds)
    {
        wentDown.Clear();
        wentUp.Clear();
        Wheel = default;
        AnythingPressed = IsPadPressed = false;
        sincePadPressed += seconds;
        touches.RemoveAll(t => t.IsOver);
        newTouches.Clear();
        newTouches.UnionWith(touches.Where(static t => t.Phase == TouchPhase.Began).Select(static t => t.Id));
        for (int i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = seconds };
        var due = waiting.ToArray();
        waiting.Clear();
        foreach (var (id, phase, at) in due) Move(id, phase, at);
        Events = events.ToArray();
        foreach (var e in events) Take(e);
    }

    private void Take(InputEvent happened)
    {
        switch (happened)
        {
            case InputEvent.PointerMoved e:
                MousePosition = e.At;
                Move(Touch.MouseId, TouchPhase.Moved, e.At);
                break;
            case InputEvent.MouseButton e:
                MousePosition = e.At;
                AnythingPressed |= e.Down;
                IsPadInHand = false;
                if (e.Button == 0) Move(Touch.MouseId, e.Down ? TouchPhase.Began : TouchPhase.Ended, e.At);
                break;
            case InputEvent.Wheel e:
                Wheel += e.Steps;
                break;
            case InputEvent.Finger e:
                AnythingPressed |= e.Phase == TouchPhase.Began;
                IsPadInHand = false;
                Move(e.Id, e.Phase, e.At);
                break;
            case InputEvent.Key { Repeated: false } e:
                IsPadInHand = false;
                Press((int)e.Code, e.Down);
                break;
            case InputEvent.PadButton e:
                if (e.Down) TakeInHand(e.Pad);
                Press((int)KeyCode.JoystickButton0 + e.Button, e.Down);
                Press((int)PadButton(e.Pad, e.Button), e.Down);
                break;
            case InputEvent.PadAxis e:
                if (IsPushed(e.Value) && !IsPushed(Axis(e.Pad, e.Axis))) TakeInHand(e.Pad);
                axes[(e.Pad, e.Axis)] = e.Value;
                break;
        }

        static bool IsPushed(float axis) => axis is > 0.5f or < -0.5f;
    }

    private void TakeInHand(int pad)
    {
        IsPadInHand = IsPadPressed = true;
        if (pad != ActivePad && sincePadPressed < PadEcho) return;
        (ActivePad, sincePadPressed) = (pad, 0);
    }

    private void Press(int code, bool down)
    {
        AnythingPressed |= down;
        if (down ? !held.Add(code) : !held.Remove(code)) return;
        (down ? wentDown : wentUp).Add(code);
    }

    /// <summary>
    /// A frame knows one phase of a finger: where it was put down, where it went, and its end are told one after the other, however quick it was. What comes too early
    /// waits for the next frame, and so does all that comes after it.
    /// </summary>
    private void Move(long id, TouchPhase phase, Vector2 at)
    {
        int index = touches.FindIndex(t => t.Id == id);
        bool isEnd = phase is TouchPhase.Ended or TouchPhase.Canceled;
        bool isEarly = index >= 0 && touches[index].Phase switch
        {
            TouchPhase.Began => phase != TouchPhase.Began,
            TouchPhase.Moved => isEnd && newTouches.Contains(id),
            _ => touches[index].IsOver,
        };
        if (isEarly || waiting.Exists(it => it.Id == id)) waiting.Add((id, phase, at));
        else if (index >= 0 && phase != TouchPhase.Began) touches[index] = touches[index] with { Position = at, Phase = phase };
        else if (index < 0 && phase == TouchPhase.Began && (multiTouch || touches.Count == 0)) touches.Add(new Touch(id, at, phase, 0));
    }
}
