using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Makes gestures of the fingers on the world: taps, drags, swipes and pinches. The left mouse button is a finger, and the wheel pinches. What begins on the
/// user interface is none of these. Who follows a drag reads <see cref="Mode"/> and <see cref="Current"/> each frame.
/// </summary>
public sealed class TouchInput
{
    private const float DragThreshold = 0.2f;              // inches
    private const float SwipeThreshold = 250;              // pixels

    private readonly WheelPinch wheel = new();
    private Vector2 start;
    private bool isEnabled, isCandidate, isPairIgnored;

    /// <summary>A finger was put down, also on the user interface.</summary>
    public event Action? TouchDown;

    /// <summary>A finger was lifted where it had been put down.</summary>
    public event Action<TouchData>? Tap;

    public event Action<TouchData>? DragBegan;

    public event Action<TouchData>? DragEnded;

    /// <summary>Tells the distance of the fingers in inches.</summary>
    public event Action<float>? PinchBegan;

    /// <inheritdoc cref="PinchBegan"/>
    public event Action<float>? PinchChanged;

    /// <summary>All fingers were lifted.</summary>
    public event Action? PinchEnded;

    public event Action<SwipeDirection>? Swipe;

    public TouchMode Mode { get; private set; }

    /// <summary>The finger that drags. In the first frame of a drag its phase is <see cref="TouchPhase.Began"/>.</summary>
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
        if ((touches.Count == 1 && Mode == TouchMode.None) || (touches.Count > 0 && Mode == TouchMode.SingleTouch)) FollowOne(touches[0]);
        if ((touches.Count == 2 && Mode == TouchMode.None) || Mode == TouchMode.Scale) FollowTwo(touches);
        wheel.Step(Input, PinchBegan, PinchChanged, PinchEnded);

        if (touches.Count > 0 && touches[0].Phase == TouchPhase.Began) TouchDown.Raise();
        if (touches.Count > 0) return;
        isCandidate = false;
        Mode = TouchMode.None;
    }

    private void FollowOne(Touch touch)
    {
        Current = TouchData.FromTouch(touch, start);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                if (!isCandidate) BeginGesture(touch);
                TestThreshold();
                break;
            case TouchPhase.Moved or TouchPhase.Stationary when isCandidate:
                Current = Current with { Phase = TouchPhase.Began };
                TestThreshold();
                break;
            case TouchPhase.Ended or TouchPhase.Canceled when Mode == TouchMode.SingleTouch:
                EndDrag();
                break;
            case TouchPhase.Ended or TouchPhase.Canceled when isCandidate && !IsOverUI(start):
                isCandidate = false;
                Tap.Raise(Current);
                break;
        }
    }

    private void BeginGesture(Touch touch)
    {
        isCandidate = true;
        start = touch.Position;
        Current = TouchData.FromTouch(touch, start);
    }

    /// <summary>Far enough from its start a finger drags.</summary>
    private void TestThreshold()
    {
        if (IsOverUI(start)) Mode = TouchMode.None;
        else if (Current.Offset.Length() / DotsPerInch > DragThreshold)
        {
            isCandidate = false;
            Mode = TouchMode.SingleTouch;
            DragBegan.Raise(Current);
        }
    }

    private void EndDrag()
    {
        isCandidate = false;
        float way = Current.Offset.X;
        if (MathF.Abs(way) > SwipeThreshold) Swipe.Raise(way >= 0 ? SwipeDirection.Left : SwipeDirection.Right);
        DragEnded.Raise(Current);
    }

    private void FollowTwo(IReadOnlyList<Touch> touches)
    {
        if (touches.Count == 0)
        {
            Mode = TouchMode.None;
            PinchEnded.Raise();
        }
        if (touches.Count != 2) return;

        var second = touches[1];
        if (second.Phase == TouchPhase.Began) isPairIgnored = IsOverUI(second.Position);
        if (isPairIgnored) return;
        Mode = TouchMode.Scale;
        float distance = Vector2.Distance(touches[0].Position, second.Position) / DotsPerInch;
        if (second.Phase == TouchPhase.Began) PinchBegan.Raise(distance);
        else if (!second.IsOver) PinchChanged.Raise(distance);
    }
}
