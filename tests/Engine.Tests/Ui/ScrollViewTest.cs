using System.Numerics;

namespace Kelthorn.Engine.Tests;

public sealed class ScrollViewTest
{
    private UiStage ui = null!;

    [SetUp]
    public void SetUp() => ui = new UiStage();

    [TearDown]
    public void TearDown() => ui.Dispose();

    /// <summary>
    /// Creates a scrolling list of 20 buttons, each 200 units long. The list fills its parent, or an area of 1000x600 units if the parent
    /// is null.
    /// </summary>
    private ScrollView CreateList(bool horizontal, RectTransform? parent = null, Action? onClick = null)
    {
        var frame = parent ?? ui.AddBox("frame", 960, 540, 1000, 600);
        var list = ScrollView.Create(frame, "list", horizontal, vertical: !horizontal);
        LineLayout layout = horizontal ? list.Content.Object.Add<HorizontalLayout>() : list.Content.Object.Add<VerticalLayout>();
        layout.Stretches = true;
        list.Content.Object.Add(new SizeFitter { FitsWidth = horizontal, FitsHeight = !horizontal });
        for (int i = 0; i < 20; i++) ui.AddButton($"item {i}", 0, 0, list.Content, 200, 200).Clicked += onClick;
        ui.Time.Frame();
        return list;
    }

    [Test]
    public void ADragMovesTheListWithoutClickingAnything()
    {
        int clicks = 0;
        var list = CreateList(horizontal: false, onClick: () => clicks++);
        list.HasInertia = false;
        Assert.That(list.Content.Height, Is.EqualTo(4000));
        Assert.That(list.VerticalNormalizedPosition, Is.EqualTo(1).Within(1e-4));

        ui.Press(960, 400);
        ui.Move(960, 420);
        float start = list.Content.AnchoredPosition.Y;
        ui.Move(960, 620);
        Assert.That(list.Content.AnchoredPosition.Y - start, Is.EqualTo(200).Within(1));
        ui.Release(960, 620);
        Assert.That(clicks, Is.Zero);
        ui.Click(960, 500);
        Assert.That(clicks, Is.EqualTo(1));
    }

    [Test]
    public void ADragWithinOneFrameMovesTheList()
    {
        var list = CreateList(horizontal: false);
        var moves = Enumerable.Range(1, 20).Select(static i => new InputEvent.PointerMoved(new(960, 400 + 10 * i)));
        ui.Time.Frame(0.1, [new InputEvent.MouseButton(0, true, new(960, 400)), .. moves, new InputEvent.MouseButton(0, false, new(960, 600))]);
        Assert.That(list.Content.AnchoredPosition.Y, Is.EqualTo(190).Within(10));
    }

    [Test]
    public void ATouchStopsAFlungListWithoutClickingAnything()
    {
        int clicks = 0;
        var list = CreateList(horizontal: false, onClick: () => clicks++);
        ui.Drag(new(960, 300), new(960, 700), steps: 8);
        float positionAtRelease = list.Content.AnchoredPosition.Y;
        ui.Time.Run(0.2);
        Assert.That(list.Content.AnchoredPosition.Y, Is.GreaterThan(positionAtRelease + 100));
        ui.Click(960, 500);
        float positionAfterTouch = list.Content.AnchoredPosition.Y;
        ui.Time.Run(0.2);
        Assert.That((list.Content.AnchoredPosition.Y, clicks), Is.EqualTo((positionAfterTouch, 0)));
    }

    [Test]
    public void AListStretchesBeyondItsEndAndSpringsBack()
    {
        var list = CreateList(horizontal: true);
        ui.Drag(new(700, 540), new(1300, 540), release: false);
        float stretchedX = list.Content.AnchoredPosition.X;
        Assert.That(stretchedX, Is.InRange(50, 400), "the list follows the finger, but only part of the way");
        ui.Release(1300, 540);
        ui.Time.Run(1.5);
        Assert.That(list.Content.AnchoredPosition.X, Is.Zero);

        list.Limit = ScrollLimit.Clamped;
        ui.Drag(new(700, 540), new(1300, 540), release: false);
        Assert.That(list.Content.AnchoredPosition.X, Is.Zero);
    }

    [Test]
    public void DragsAcrossAnInnerListMoveTheOuterOne()
    {
        var outer = CreateList(horizontal: false);
        var row = outer.Content.Children[0].Object.Rect;
        var inner = CreateList(horizontal: true, parent: row);
        (outer.HasInertia, inner.HasInertia) = (false, false);
        var position = Canvas.ToPixels(row.Position);

        ui.Drag(position, position - new Vector2(300, 10));
        Assert.That(inner.Content.AnchoredPosition.X, Is.LessThan(-200));
        Assert.That(outer.Content.AnchoredPosition.Y, Is.Zero);
        float innerX = inner.Content.AnchoredPosition.X;
        ui.Drag(position, position + new Vector2(10, 150));
        Assert.That(inner.Content.AnchoredPosition.X, Is.EqualTo(innerX));
        Assert.That(outer.Content.AnchoredPosition.Y, Is.GreaterThan(100));
    }

    [Test]
    public void AListSpringsBackAfterADragWhoseElementDisappears()
    {
        var outer = CreateList(horizontal: false);
        var row = outer.Content.Children[0].Object.Rect;
        var inner = CreateList(horizontal: true, parent: row);
        var position = Canvas.ToPixels(row.Position);

        ui.Drag(position, position - new Vector2(0, 300), release: false);
        Assert.That(outer.Content.AnchoredPosition.Y, Is.LessThan(-50));
        inner.Object.SetActive(false);
        ui.Release(position.X, position.Y - 300);
        ui.Time.Run(1.5);
        Assert.That(outer.Content.AnchoredPosition.Y, Is.Zero);
    }

    [Test]
    public void AListFollowsOnlyTheFirstOfTwoFingers()
    {
        var list = CreateList(horizontal: false);
        Move(1, TouchPhase.Began, 300);
        Move(2, TouchPhase.Began, 600);
        for (int i = 1; i <= 10; i++)
        {
            Move(1, TouchPhase.Moved, 300 + 20 * i);
            Move(2, TouchPhase.Moved, 600 + (i % 2 * 20));
        }
        Assert.That(list.Content.AnchoredPosition.Y, Is.EqualTo(190).Within(15));

        void Move(int id, TouchPhase phase, float y) => ui.Time.Frame(events: new InputEvent.Finger(id, phase, new(960, y)));
    }

    [Test]
    public void TheWheelMovesTheInnerListToItsEndAndThenTheOuterOne()
    {
        var outer = CreateList(horizontal: false);
        var inner = CreateList(horizontal: true, parent: outer.Content.Children[0].Object.Rect);
        inner.Content.Object.Get<SizeFitter>()!.Enabled = false;
        inner.Content.Object.Get<HorizontalLayout>()!.Enabled = false;
        inner.Content.SetWidth(1100);
        ui.Move(960, 740);

        ui.Time.Run(1, new InputEvent.Wheel(new(0, -1)));
        Assert.That((inner.HorizontalNormalizedPosition, outer.VerticalNormalizedPosition), Is.EqualTo((1f, 1f)));
        ui.Time.Run(1, new InputEvent.Wheel(new(0, -1)));
        Assert.That(outer.Content.AnchoredPosition.Y, Is.EqualTo(outer.WheelStep).Within(1));
    }

    [Test]
    public void ScrollPositionsRangeFromZeroToOne()
    {
        var list = CreateList(horizontal: true);
        List<float> reportedPositions = [];
        list.ValueChanged += p => reportedPositions.Add(p.X);
        foreach (float position in new[] { 0.25f, 1, 0 })
        {
            list.HorizontalNormalizedPosition = position;
            Assert.That(list.HorizontalNormalizedPosition, Is.EqualTo(position).Within(1e-4));
            ui.Time.Frames(2);
        }
        Assert.That(reportedPositions, Is.EqualTo(new[] { 0.25f, 1, 0 }).Within(1e-4));

        list.Reveal(list.Content.Children[12].Object.Rect);
        ui.Time.Run(1);
        Assert.That(list.Content.AnchoredPosition.X, Is.EqualTo(1000 - 13 * 200 - 20).Within(1));
    }
}
