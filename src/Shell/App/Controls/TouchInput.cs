using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Recognises taps, drags, swipes and pinches in battles. The left mouse button counts as a finger, and the mouse wheel as a pinch.
/// Gestures that begin on the user interface are ignored. To follow a drag, read <see cref="Mode"/> and <see cref="Current"/> every frame.
/// </summary>
public sealed class TouchInput
{
    /// <summary>Distance that a finger must move before its touch becomes a drag, in inches.</summary>
    private const float DragThreshold = 0.2f;

    /// <summary>Horizontal distance above which a drag also counts as a swipe, in pixels.</summary>
    private const float SwipeThreshold = 250;

    private readonly WheelPinch wheel = new();
    private Vector2 startPosition;

    /// <summary>ID of the touch at <see cref="startPosition"/>.</summary>
    private long touchId;

    private bool isEnabled;

    /// <summary>Whether the current touch can still become either a tap or a drag.</summary>
    private bool isUndecided;

    /// <summary>Whether to ignore a pinch because the second finger was put down on the user interface.</summary>
    private bool isPinchIgnored;

    /// <summary>Raised when the first finger is put down, even on the user interface.</summary>
    public event Action? TouchDown;

    /// <summary>Raised when a finger is lifted before it has begun a drag.</summary>
    public event Action<TouchData>? Tap;

    public event Action<TouchData>? DragBegan;

    public event Action<TouchData>? DragEnded;

    /// <summary>Raised when a pinch begins, with the distance between the fingers in inches.</summary>
    public event Action<float>? PinchBegan;

    /// <summary>Raised during a pinch, with the current distance between the fingers in inches.</summary>
    public event Action<float>? PinchChanged;

    /// <summary>Raised when all fingers have been lifted, or when the mouse wheel has stopped turning.</summary>
    public event Action? PinchEnded;

    public event Action<SwipeDirection>? Swipe;

    public TouchMode Mode { get; private set; }

    /// <summary>State of the finger that is dragging. In the first frame of a drag, its phase is <see cref="TouchPhase.Began"/>.</summary>
    public TouchData Current { get; private set; }

    private static Input Input => Stage.Current.Input;

    private static float DotsPerInch => Stage.Current.Screen.DotsPerInch;

    public static bool IsOverUI(Vector2 point) => EventSystem.Current.IsOver(point);

    public void SetEnabled(bool on) => isEnabled = on;

    public void Tick(float dt)
    {
        if (isEnabled) Step();
    }

    public void Step()
    {
        var touches = Input.Touches;
        if ((touches.Count == 1 && Mode == TouchMode.None) || (touches.Count > 0 && Mode == TouchMode.SingleTouch))
        {
            TrackFinger(touches[0]);
        }
        if ((touches.Count == 2 && Mode == TouchMode.None) || Mode == TouchMode.Scale)
        {
            TrackPinch(touches);
        }
        wheel.Step(Input, PinchBegan, PinchChanged, PinchEnded);

        if (touches.Count > 0 && touches[0].Phase == TouchPhase.Began) TouchDown.Raise();
        if (touches.Count > 0) return;
        isUndecided = false;
        Mode = TouchMode.None;
    }

    private void TrackFinger(Touch touch)
    {
        if (touch.Phase != TouchPhase.Began && touch.Id != touchId) return; // another finger, put down during the drag
        Current = TouchData.FromTouch(touch, startPosition);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                if (!isUndecided) BeginGesture(touch);
                TryBeginDrag();
                break;

            case TouchPhase.Moved or TouchPhase.Stationary when isUndecided:
                Current = Current with { Phase = TouchPhase.Began };
                TryBeginDrag();
                break;

            case TouchPhase.Ended or TouchPhase.Canceled when Mode == TouchMode.SingleTouch:
                EndDrag();
                break;

            case TouchPhase.Ended or TouchPhase.Canceled when isUndecided && !IsOverUI(startPosition):
                isUndecided = false;
                Tap.Raise(Current);
                break;
        }
    }

    private void BeginGesture(Touch touch)
    {
        isUndecided = true;
        startPosition = touch.Position;
        touchId = touch.Id;
        Current = TouchData.FromTouch(touch, startPosition);
    }

    /// <summary>
    /// Begins a drag once the finger has moved far enough. Touches that start on the user interface are ignored.
    /// </summary>
    private void TryBeginDrag()
    {
        if (IsOverUI(startPosition))
        {
            Mode = TouchMode.None;
        }
        else if (Current.Offset.Length() / DotsPerInch > DragThreshold)
        {
            isUndecided = false;
            Mode = TouchMode.SingleTouch;
            DragBegan.Raise(Current);
        }
    }

    private void EndDrag()
    {
        isUndecided = false;
        float deltaX = Current.Offset.X;
        if (MathF.Abs(deltaX) > SwipeThreshold)
        {
            Swipe.Raise(deltaX >= 0 ? SwipeDirection.Left : SwipeDirection.Right);
        }
        DragEnded.Raise(Current);
    }

    private void TrackPinch(IReadOnlyList<Touch> touches)
    {
        if (touches.Count == 0)
        {
            Mode = TouchMode.None;
            PinchEnded.Raise();
        }
        if (touches.Count != 2) return;

        var second = touches[1];
        if (second.Phase == TouchPhase.Began) isPinchIgnored = IsOverUI(second.Position);
        if (isPinchIgnored) return;

        Mode = TouchMode.Scale;
        float distance = Vector2.Distance(touches[0].Position, second.Position) / DotsPerInch;
        if (second.Phase == TouchPhase.Began) PinchBegan.Raise(distance);
        else if (!second.HasEnded) PinchChanged.Raise(distance);
    }
}
