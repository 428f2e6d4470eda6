using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Tests;

/// <summary>
/// Tests touch and mouse gestures in the game world. The screen has 96 pixels per inch, so a drag begins after 19.2 pixels.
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
    public void AFingerTapsDragsOrSwipes(int distance, string expected)
    {
        Vector2 from = new(900, 500), to = from + new Vector2(distance, 0);
        RunFrame(Finger(First, TouchPhase.Began, from));
        RunFrame(Finger(First, TouchPhase.Moved, to));
        RunFrame();
        RunFrame(Finger(First, TouchPhase.Ended, to));
        RunFrame();
        Assert.That(string.Join(", ", events), Is.EqualTo(expected));
    }

    [Test]
    public void ADragGoesThroughItsPhasesInOrder()
    {
        List<TouchPhase> seen = [];
        void RecordState() { if (touch.Mode == TouchMode.SingleTouch) seen.Add(touch.Current.Phase); }
        RunFrame(new InputEvent.MouseButton(0, true, new(900, 500)));
        RecordState();
        foreach (int x in new[] { 950, 980 })
        {
            RunFrame(new InputEvent.PointerMoved(new(x, 500)));
            RecordState();
        }
        RunFrame(new InputEvent.MouseButton(0, false, new(980, 500)));
        RecordState();
        RunFrame();
        RecordState();
        Assert.That(seen, Is.EqualTo([TouchPhase.Began, TouchPhase.Moved, TouchPhase.Ended]));
    }

    [Test]
    public void ATouchThatBeginsOnAPageIsNoGesture()
    {
        RunFrame(Finger(First, TouchPhase.Began, new(100, 100)));
        RunFrame(Finger(First, TouchPhase.Moved, new(900, 500)));
        RunFrame(Finger(First, TouchPhase.Ended, new(900, 500)));
        Assert.That(events, Is.Empty);
    }

    [Test]
    public void TwoFingersPinchUntilBothAreLifted()
    {
        RunFrame(Finger(First, TouchPhase.Began, new(900, 500)));
        RunFrame(Finger(Second, TouchPhase.Began, new(996, 500)));
        RunFrame(Finger(Second, TouchPhase.Moved, new(1092, 500)));
        RunFrame(Finger(Second, TouchPhase.Ended, new(1092, 500)));
        RunFrame(Finger(First, TouchPhase.Moved, new(500, 500)));
        RunFrame(Finger(First, TouchPhase.Ended, new(500, 500)));
        RunFrame();
        Assert.That(events, Is.EqualTo(["pinch 1.0", "pinched 2.0", "pinch ends"]));
    }

    [Test]
    public void ASecondFingerOnThePageDoesNotPinch()
    {
        RunFrame(Finger(First, TouchPhase.Began, new(900, 500)));
        RunFrame(Finger(Second, TouchPhase.Began, new(100, 100)));
        RunFrame(Finger(Second, TouchPhase.Moved, new(150, 100)));
        RunFrame();
        Assert.That(events, Is.Empty);
    }

    [Test]
    public void TheMouseWheelPinches()
    {
        RunFrame(new InputEvent.PointerMoved(new(900, 500)));
        RunFrame(new InputEvent.Wheel(new(0, -1)));
        RunFrame(new InputEvent.Wheel(new(0, -2)));
        for (int i = 0; i < 30; i++) RunFrame();
        Assert.That(events, Is.EqualTo(["pinch 2.0", "pinched 2.2", "pinched 2.6", "pinch ends"]));
    }

    [Test]
    public void AKeyHeldWhileInputIsDisabledIsNotPressedAgain()
    {
        var states = new List<KeyState>();
        void RecordState() => states.Add(GameInputManager.Device.GetButtonState(0, KeyAction.Shot));
        GameInputManager.SetEnabled(true);
        stage.Frame(0.02, new InputEvent.Key(KeyCode.Space, true));
        RecordState();
        GameInputManager.SetEnabled(false);
        RecordState();

        stage.Frames(1);
        GameInputManager.SetEnabled(true);
        stage.Frames(1);
        RecordState();

        stage.Frame(0.02, new InputEvent.Key(KeyCode.Space, false));
        RecordState();
        GameInputManager.SetEnabled(false);
        Assert.That(states, Is.EqualTo([KeyState.Down, KeyState.None, KeyState.Stay, KeyState.Up]));
    }

    [TestCase(GamepadType.Android)]
    [TestCase(GamepadType.XBox)]
    [TestCase(GamepadType.DualShock)]
    public void EveryGamepadTypeAimsAndPullsTheSameWay(GamepadType type)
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

    private void RunFrame(params ReadOnlySpan<InputEvent> inputs)
    {
        stage.Frame(0.02, inputs);
        touch.Tick(0.02f);
    }
}
