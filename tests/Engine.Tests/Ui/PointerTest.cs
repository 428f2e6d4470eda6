using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class PointerTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    private sealed class DragRecorder(List<string> events) : Component, IDraggable
    {
        public void OnBeginDrag(PointerEvent pointer) => events.Add("begin");
        public void OnDrag(PointerEvent pointer) => events.Add("drag");
        public void OnEndDrag(PointerEvent pointer) => events.Add("end");
    }

    private sealed class Basket(List<string> events) : Component, IDropTarget
    {
        public void OnDrop(PointerEvent pointer) => events.Add("drop of " + pointer.Dragged!.Name);
    }

    [Test]
    public void OnlyTheTopmostElementIsClicked()
    {
        int lower = 0, upper = 0;
        ui.AddButton("lower", 500, 500).Clicked += () => lower++;
        var above = ui.AddButton("upper", 560, 500);
        above.Clicked += () => upper++;
        ui.Click(550, 500);
        ui.Click(420, 500);
        Assert.That((lower, upper), Is.EqualTo((1, 1)));

        above.Transform.SendToBack();
        ui.Click(550, 500);
        Assert.That((lower, upper), Is.EqualTo((2, 1)));
    }

    [Test]
    public void ReleasingOutsideAButtonIsNotAClick()
    {
        int clicks = 0;
        var button = ui.AddButton("button", 500, 500);
        button.Clicked += () => clicks++;
        ui.Press(500, 500);
        Assert.That(button.State, Is.EqualTo(ControlState.Pressed));
        ui.Move(900, 500);
        Assert.That(button.State, Is.EqualTo(ControlState.Hover));
        ui.Release(900, 500);
        Assert.That(button.State, Is.EqualTo(ControlState.Rest));
        Assert.That(clicks, Is.Zero);
    }

    [Test]
    public void ADragPreventsAClickButATinyMovementDoesNot()
    {
        List<string> events = [];
        int clicks = 0;
        var background = ui.AddBox("ground", 960, 540, 1000, 800);
        background.Object.Add<Image>();
        background.Object.Add(new DragRecorder(events));
        ui.AddBox("basket", 1500, 540, 100, 800).Object.Add(new Basket(events)).Object.Add<Image>();
        var button = ui.AddButton("button", 400, 400, background);
        button.Clicked += () => clicks++;
        var position = Canvas.ToPixels(button.Transform.Position);

        ui.Drag(position, position + new Vector2(6, 0), steps: 2);
        Assert.That((clicks, events.Count), Is.EqualTo((1, 0)));

        ui.Drag(position, position + new Vector2(60, 0), steps: 1);
        Assert.That((clicks, string.Join(' ', events)), Is.EqualTo((1, "begin drag end")));
        Assert.That(button.IsPressed, Is.False);

        events.Clear();
        ui.Drag(position, new(1500, 540), steps: 1);
        Assert.That(events, Is.EqualTo(new[] { "begin", "drag", "drop of ground", "end" }));
    }

    /// <summary>On a touch screen, every tap is a new finger.</summary>
    [Test]
    public void TheSecondHalfOfADoubleClickIsRecognised([Values] bool usesTouch, [Values(0.02, 0.5)] double frameSeconds)
    {
        int clicks = 0;
        var lower = ui.AddButton("lower", 500, 500);
        lower.IgnoresStrayClicks = true;
        lower.Clicked += () => clicks++;
        var upper = ui.AddButton("upper", 500, 500);
        upper.Clicked += () => upper.Object.SetActive(false);

        ui.Time.Run(1);
        Tap(1);
        Tap(2);
        Assert.That(clicks, Is.Zero);
        ui.Time.Run(1);
        Tap(3);
        Assert.That(clicks, Is.EqualTo(1));

        void Tap(int finger)
        {
            var position = new Vector2(500);
            ui.Time.Frame(frameSeconds, usesTouch ? new InputEvent.Finger(finger, TouchPhase.Began, position) : new InputEvent.MouseButton(0, true, position));
            ui.Time.Frame(events: usesTouch ? new InputEvent.Finger(finger, TouchPhase.Ended, position) : new InputEvent.MouseButton(0, false, position));
        }
    }

    [Test]
    public void CanvasGroupsCanDisableElementsAndLetClicksThrough()
    {
        int panelClicks = 0, backgroundClicks = 0;
        ui.AddButton("ground", 500, 500, width: 600, height: 600).Clicked += () => backgroundClicks++;
        var panel = ui.AddBox("panel", 500, 500, 400, 400);
        var group = panel.Object.Add<CanvasGroup>();
        var button = ui.AddButton("button", 200, 200, panel);
        button.Clicked += () => panelClicks++;

        group.Interactable = false;
        ui.Click(500, 500);
        Assert.That((panelClicks, backgroundClicks, button.State), Is.EqualTo((0, 0, ControlState.Off)));

        group.BlocksPointer = false;
        ui.Click(500, 500);
        Assert.That((panelClicks, backgroundClicks), Is.EqualTo((0, 1)));

        button.Object.Add(new CanvasGroup { IgnoresParents = true });
        ui.Click(500, 500);
        Assert.That((panelClicks, backgroundClicks), Is.EqualTo((1, 1)));
    }

    [Test]
    public void ElementsWithTheirOwnRaycasterWorkInAPanelWithoutOne()
    {
        int targetClicks = 0, otherClicks = 0;
        var panel = ui.AddBox("panel", 960, 540, 1000, 800);
        var target = ui.AddButton("target", 300, 300, panel);
        target.Clicked += () => targetClicks++;
        ui.AddButton("other", 700, 300, panel).Clicked += () => otherClicks++;

        panel.Object.Add<Canvas>();                         // a canvas without a raycaster doesn't react to the pointer
        target.Object.Add<Canvas>();
        target.Object.Add<Raycaster>();
        var (a, b) = (Canvas.ToPixels(target.Transform.Position), Canvas.ToPixels(panel.Find("other")!.Position));
        ui.Click(a.X, a.Y);
        ui.Click(b.X, b.Y);
        Assert.That((targetClicks, otherClicks), Is.EqualTo((1, 0)));
        Assert.That((UiStage.Events.IsOver(a), UiStage.Events.IsOver(b)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ThePointerFindsCanvasesInDrawingOrder()
    {
        var behind = ui.AddButton("behind", 500, 500);
        behind.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = -1 });
        behind.Object.Add<Raycaster>();
        ui.AddButton("between", 500, 500);
        var front = Canvas.Create("front", SortingLayer.Front, -5);
        var inFront = ui.AddButton("in front", 500, 500, front.Rect);
        Assert.That(UiStage.Events.FindAll(new(500, 500)).Select(h => h.Object.Name), Is.EqualTo(new[] { "in front", "between", "behind" }));
        inFront.Object.SetActive(false);
        Assert.That(UiStage.Events.FindFirst(new(500, 500))?.Object.Name, Is.EqualTo("between"));
    }

    [Test]
    public void ThePointerCanBeBlockedForSomeFrames()
    {
        int clicks = 0;
        ui.AddButton("button", 500, 500).Clicked += () => clicks++;
        UiStage.Events.BlockPointer(3);
        ui.Click(500, 500);
        UiStage.Events.BlockPointer(10);                    // has no effect, because the pointer is already blocked
        ui.Time.Frame();
        Assert.That(clicks, Is.Zero);
        ui.Click(500, 500);
        Assert.That(clicks, Is.EqualTo(1));

        UiStage.Events.TakesInput = false;
        ui.Click(500, 500);
        Assert.That(clicks, Is.EqualTo(1));
        Assert.That(UiStage.Events.IsOver(new(500, 500)), "the button still covers the game world behind it");
    }

    [Test]
    public void RotatedAndMirroredElementsAreHitWhereTheyAppear()
    {
        var button = ui.AddButton("button", 500, 500, width: 300, height: 40);
        button.Transform.LocalAngle = 90;
        button.Transform.LocalScale = new(-1, 1, 1);
        Assert.That(UiStage.Events.IsOver(new(500, 640)));
        Assert.That(UiStage.Events.IsOver(new(640, 500)), Is.False);
    }

    [Test]
    public void AnElementUnderARestingMouseIsHoveredWhenItAppears()
    {
        ui.Move(500, 500);
        var button = ui.AddButton("button", 500, 500);
        ui.Time.Frame();
        Assert.That(button.State, Is.EqualTo(ControlState.Hover));

        button.Object.SetActive(false);
        ui.Time.Frame();
        button.Object.SetActive(true);
        Assert.That(button.State, Is.EqualTo(ControlState.Rest));
        ui.Time.Frame();
        Assert.That(button.State, Is.EqualTo(ControlState.Hover));

        ui.Time.PressPad(0);
        Assert.That(button.State, Is.EqualTo(ControlState.Rest), "nothing is hovered while the player uses a gamepad");
        ui.Move(501, 500);
        Assert.That(button.State, Is.EqualTo(ControlState.Hover));
    }
}
