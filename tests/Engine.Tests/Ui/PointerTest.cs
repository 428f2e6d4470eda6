using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class PointerTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    private sealed class Dragged(List<string> heard) : Component, IDraggable
    {
        public void OnBeginDrag(PointerEvent pointer) => heard.Add("begin");
        public void OnDrag(PointerEvent pointer) => heard.Add("drag");
        public void OnEndDrag(PointerEvent pointer) => heard.Add("end");
    }

    private sealed class Basket(List<string> heard) : Component, IDropTarget
    {
        public void OnDrop(PointerEvent pointer) => heard.Add("drop of " + pointer.Dragged!.Name);
    }

    [Test]
    public void OnlyTheTopmostElementIsClicked()
    {
        int lower = 0, upper = 0;
        ui.Button("lower", 500, 500).Clicked += () => lower++;
        var above = ui.Button("upper", 560, 500);
        above.Clicked += () => upper++;
        ui.Click(550, 500);
        ui.Click(420, 500);
        Assert.That((lower, upper), Is.EqualTo((1, 1)));

        above.Transform.SendToBack();
        ui.Click(550, 500);
        Assert.That((lower, upper), Is.EqualTo((2, 1)));
    }

    [Test]
    public void LettingGoElsewhereIsNoClick()
    {
        int clicks = 0;
        var button = ui.Button("button", 500, 500);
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
    public void ADragTakesTheClickAwayAndTremblingDoesNot()
    {
        List<string> heard = [];
        int clicks = 0;
        var ground = ui.Box("ground", 960, 540, 1000, 800);
        ground.Object.Add<Image>();
        ground.Object.Add(new Dragged(heard));
        ui.Box("basket", 1500, 540, 100, 800).Object.Add(new Basket(heard)).Object.Add<Image>();
        var button = ui.Button("button", 400, 400, ground);
        button.Clicked += () => clicks++;
        var at = Canvas.ToPixels(button.Transform.Position);

        ui.Drag(at, at + new Vector2(6, 0), steps: 2);
        Assert.That((clicks, heard.Count), Is.EqualTo((1, 0)));

        ui.Drag(at, at + new Vector2(60, 0), steps: 1);
        Assert.That((clicks, string.Join(' ', heard)), Is.EqualTo((1, "begin drag end")));
        Assert.That(button.IsPressed, Is.False);

        heard.Clear();
        ui.Drag(at, new(1500, 540), steps: 1);
        Assert.That(heard, Is.EqualTo(new[] { "begin", "drag", "drop of ground", "end" }));
    }

    [Test]
    public void GroupsSwitchOffAndLetThrough()
    {
        int panelClicks = 0, groundClicks = 0;
        ui.Button("ground", 500, 500, width: 600, height: 600).Clicked += () => groundClicks++;
        var panel = ui.Box("panel", 500, 500, 400, 400);
        var group = panel.Object.Add<CanvasGroup>();
        var button = ui.Button("button", 200, 200, panel);
        button.Clicked += () => panelClicks++;

        group.Interactable = false;
        ui.Click(500, 500);
        Assert.That((panelClicks, groundClicks, button.State), Is.EqualTo((0, 0, ControlState.Off)));

        group.BlocksPointer = false;
        ui.Click(500, 500);
        Assert.That((panelClicks, groundClicks), Is.EqualTo((0, 1)));

        button.Object.Add(new CanvasGroup { IgnoresParents = true });
        ui.Click(500, 500);
        Assert.That((panelClicks, groundClicks), Is.EqualTo((1, 1)));
    }

    [Test]
    public void ElementsWithTheirOwnRaycasterCanBeTheOnlyOnesThatAnswer()
    {
        int inner = 0, other = 0;
        var panel = ui.Box("panel", 960, 540, 1000, 800);
        var target = ui.Button("target", 300, 300, panel);
        target.Clicked += () => inner++;
        ui.Button("other", 700, 300, panel).Clicked += () => other++;

        panel.Object.Add<Canvas>();                                        // a canvas without a raycaster doesn't react to the pointer
        target.Object.Add<Canvas>();
        target.Object.Add<Raycaster>();
        var (a, b) = (Canvas.ToPixels(target.Transform.Position), Canvas.ToPixels(panel.Find("other")!.Position));
        ui.Click(a.X, a.Y);
        ui.Click(b.X, b.Y);
        Assert.That((inner, other), Is.EqualTo((1, 0)));
        Assert.That((UiStage.Events.IsOver(a), UiStage.Events.IsOver(b)), Is.EqualTo((true, false)));
    }

    [Test]
    public void CanvasesWithTheirOwnOrderAreHitAsTheyAreSeen()
    {
        var behind = ui.Button("behind", 500, 500);
        behind.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = -1 });
        behind.Object.Add<Raycaster>();
        ui.Button("between", 500, 500);
        var front = Canvas.Create("front", SortingLayer.Front, -5);
        var inFront = ui.Button("in front", 500, 500, front.Rect);
        Assert.That(UiStage.Events.FindAll(new(500, 500)).Select(h => h.Object.Name), Is.EqualTo(new[] { "in front", "between", "behind" }));
        inFront.Object.SetActive(false);
        Assert.That(UiStage.Events.FindFirst(new(500, 500))?.Object.Name, Is.EqualTo("between"));
    }

    [Test]
    public void ThePointerCanBeKeptAwayForSomeFrames()
    {
        int clicks = 0;
        ui.Button("button", 500, 500).Clicked += () => clicks++;
        UiStage.Events.BlockPointer(3);
        ui.Click(500, 500);
        UiStage.Events.BlockPointer(10);                                    // has no effect, because the pointer is already blocked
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
    public void TurnedAndMirroredElementsAreHitWhereTheyAreSeen()
    {
        var button = ui.Button("button", 500, 500, width: 300, height: 40);
        button.Transform.LocalAngle = 90;
        button.Transform.LocalScale = new(-1, 1, 1);
        Assert.That(UiStage.Events.IsOver(new(500, 640)));
        Assert.That(UiStage.Events.IsOver(new(640, 500)), Is.False);
    }

    [Test]
    public void AnElementUnderARestingMouseIsHoveredWhenItAppears()
    {
        ui.Move(500, 500);
        var button = ui.Button("button", 500, 500);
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
