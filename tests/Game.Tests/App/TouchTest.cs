using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

/// <summary>
/// Tests gestures with fingers and the mouse in the game world. The screen has 96 pixels per inch, so a drag begins after 19.2 pixels.
/// </summary>
public class TouchTest
{
    private const int First = 1, Second = 2;

    private HeadlessStage stage = null!;
    private TouchInput touch = null!;
    private readonly List<string> events = [];

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage();
        events.Clear();
        touch = new TouchInput();
        touch.SetEnabled(true);
        touch.Tap += _ => events.Add("tap");
        touch.DragBegan += data => events.Add($"drag {data.Phase}");
        touch.DragEnded += data => events.Add($"dragged {data.Phase}");
        touch.Swipe += way => events.Add($"swipe {way}");
        touch.PinchBegan += inches => events.Add($"pinch {inches:F1}");
        touch.PinchChanged += inches => events.Add($"pinched {inches:F1}");
        touch.PinchEnded += () => events.Add("pinch ends");

        var card = new SceneObject("Card", Canvas.Create().Rect);
        card.Add<HitArea>();
        card.Rect.Anchor(0, 0).SizeDelta = new(400);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [TestCase(0, "tap")]
    [TestCase(19, "tap")]
    [TestCase(20, "drag Began, dragged Ended")]
    [TestCase(250, "drag Began, dragged Ended")]
    [TestCase(251, "drag Began, swipe Left, dragged Ended")]
    [TestCase(-251, "drag Began, swipe Right, dragged Ended")]
    public void OneFinger(int way, string expected)
    {
        Vector2 from = new(900, 500), to = from + new Vector2(way, 0);
        Do(Finger(First, TouchPhase.Began, from));
        Do(Finger(First, TouchPhase.Moved, to));
        Do();
        Do(Finger(First, TouchPhase.Ended, to));
        Do();
        Assert.That(string.Join(", ", events), Is.EqualTo(expected));
    }

    [Test]
    public void WhoFollowsADragSeesItsPhasesInOrder()
    {
        List<TouchPhase> seen = [];
        void Look() { if (touch.Mode == TouchMode.SingleTouch) seen.Add(touch.Current.Phase); }
        Do(new InputEvent.MouseButton(0, true, new(900, 500)));
        Look();
        foreach (int x in new[] { 950, 980 })
        {
            Do(new InputEvent.PointerMoved(new(x, 500)));
            Look();
        }
        Do(new InputEvent.MouseButton(0, false, new(980, 500)));
        Look();
        Do();
        Look();
        Assert.That(seen, Is.EqualTo([TouchPhase.Began, TouchPhase.Moved, TouchPhase.Ended]));
    }

    [Test]
    public void WhatBeginsOnThePageIsNoGesture()
    {
        Do(Finger(First, TouchPhase.Began, new(100, 100)));
        Do(Finger(First, TouchPhase.Moved, new(900, 500)));
        Do(Finger(First, TouchPhase.Ended, new(900, 500)));
        Assert.That(events, Is.Empty);
    }

    [Test]
    public void TwoFingersPinchUntilBothAreLifted()
    {
        Do(Finger(First, TouchPhase.Began, new(900, 500)));
        Do(Finger(Second, TouchPhase.Began, new(996, 500)));
        Do(Finger(Second, TouchPhase.Moved, new(1092, 500)));
        Do(Finger(Second, TouchPhase.Ended, new(1092, 500)));
        Do(Finger(First, TouchPhase.Moved, new(500, 500)));
        Do(Finger(First, TouchPhase.Ended, new(500, 500)));
        Do();
        Assert.That(events, Is.EqualTo(["pinch 1.0", "pinched 2.0", "pinch ends"]));
    }

    [Test]
    public void ASecondFingerOnThePageDoesNotPinch()
    {
        Do(Finger(First, TouchPhase.Began, new(900, 500)));
        Do(Finger(Second, TouchPhase.Began, new(100, 100)));
        Do(Finger(Second, TouchPhase.Moved, new(150, 100)));
        Do();
        Assert.That(events, Is.Empty);
    }

    [Test]
    public void TheWheelPinches()
    {
        Do(new InputEvent.PointerMoved(new(900, 500)));
        Do(new InputEvent.Wheel(new(0, -1)));
        Do(new InputEvent.Wheel(new(0, -2)));
        for (int i = 0; i < 30; i++) Do();
        Assert.That(events, Is.EqualTo(["pinch 2.0", "pinched 2.2", "pinched 2.6", "pinch ends"]));
    }

    [Test]
    public void AKeyThatWasHeldMeanwhileIsNotPressedAgain()
    {
        var states = new List<KeyState>();
        void Look() => states.Add(GameInputManager.Device.GetButtonState(0, KeyAction.Shot));
        GameInputManager.SetEnabled(true);
        stage.Frame(0.02, new InputEvent.Key(KeyCode.Space, true));
        Look();
        GameInputManager.SetEnabled(false);
        Look();

        stage.Frames(1);
        GameInputManager.SetEnabled(true);
        stage.Frames(1);
        Look();

        stage.Frame(0.02, new InputEvent.Key(KeyCode.Space, false));
        Look();
        GameInputManager.SetEnabled(false);
        Assert.That(states, Is.EqualTo([KeyState.Down, KeyState.None, KeyState.Stay, KeyState.Up]));
    }

    [TestCase(GamepadType.Android)]
    [TestCase(GamepadType.XBox)]
    [TestCase(GamepadType.DualShock)]
    public void EveryPadAimsAndPullsAlike(GamepadType type)
    {
        var device = new GamepadDevice(type, 1);
        stage.Frame(
            0.02, new InputEvent.PadAxis(1, 1, 1), new InputEvent.PadAxis(1, 5, 0.25f), new InputEvent.PadButton(1, 2, true),
            new InputEvent.PadButton(0, 0, true));
        device.Tick();
        Assert.That((device.GetAxis(AxisAction.AimY), device.GetAxis(AxisAction.Pull)), Is.EqualTo((-1f, 0.25f)), "pulling the stick back aims down");
        Assert.That((device.GetButtonState(KeyAction.Shot), device.GetButtonState(KeyAction.Submit)), Is.EqualTo((KeyState.Down, KeyState.None)));
    }

    private static InputEvent Finger(int id, TouchPhase phase, Vector2 at) => new InputEvent.Finger(id, phase, at);

    private void Do(params ReadOnlySpan<InputEvent> happened)
    {
        stage.Frame(0.02, happened);
        touch.Tick(0.02f);
    }
}
