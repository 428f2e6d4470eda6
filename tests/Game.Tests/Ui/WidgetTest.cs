using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

[NonParallelizable]
internal sealed class WidgetTest
{
    private PageStage stage = null!;
    private PageMaker make = null!;
    private RectTransform page = null!;

    [SetUp]
    public void Open()
    {
        stage = new PageStage();
        new SceneObject("Time").Add<TimeManager>();
        make = new PageMaker(PaperWorld.Camp);
        page = new SceneObject("Widgets", UIManager.I.Transform).Rect.Stretch();
    }

    [TearDown]
    public void Close() => stage.Dispose();

    /// <summary>Every key press must move the selection, even if presses follow each other quickly.</summary>
    [Test]
    public void EachPressOfADirectionMovesTheSelection()
    {
        new SceneObject("Keys").Add<UIKeyInput>();
        stage.Time.Frame();
        var buttons = Enumerable.Range(0, 4).Select(_ => make.Button(page, "lbl_ok")).ToArray();
        for (int i = 0; i < buttons.Length; i++) buttons[i].Rect.AnchoredPosition = new(400 * i - 600, 0);
        buttons[0].Select();
        for (int i = 1; i < buttons.Length; i++) stage.Time.Press(KeyCode.Right);
        Assert.That(buttons[^1].IsSelected);
    }

    [Test]
    public void AVirtualizedListShowsTheRightItemsWithFewCells()
    {
        int cellCount = 0;
        var shown = new Dictionary<RectTransform, int>();
        var list = VirtualizedList.Build(page, new(180, 200), new(20, 20), cell =>
        {
            cellCount++;
            return item => shown[cell] = item;
        });
        list.Count = 300;
        var scroll = list.Object.Get<ScrollView>()!;
        stage.Time.Run(0.5);

        foreach (float scrollPosition in new[] { 1, 0.63f, 0, 0.4f })
        {
            scroll.VerticalNormalizedPosition = scrollPosition;
            stage.Time.Run(0.1);
            Assert.That(SeenItems(), Is.EqualTo(ExpectedItems()), $"at scroll position {scrollPosition}");
        }
        Assert.That(cellCount, Is.LessThan(90));

        stage.Time.Stage.Screen.Resize(1280, 960);
        stage.Time.Run(0.5);
        Assert.That(SeenItems(), Is.EqualTo(ExpectedItems()), "after the window was resized");

        int[] SeenItems() =>
        [
            .. shown.Where(cell => cell.Key.Object is { IsDestroyed: false, IsActive: true } && cell.Key.Overlaps(page))
                .Select(cell => cell.Value).Order(),
        ];

        int[] ExpectedItems()
        {
            int columns = (int)((page.Width - 40 + 20) / 200);
            float top = scroll.Content.AnchoredPosition.Y;
            return [.. Enumerable.Range(0, 300).Where(i => 20 + i / columns * 220 < top + page.Height && 20 + i / columns * 220 + 200 > top)];
        }
    }

    [Test]
    public void KeysReachTheEndOfALongList()
    {
        var items = new Dictionary<SceneObject, int>();
        VirtualizedList.Build(page, new(180, 200), new(20, 20), cell =>
        {
            var slot = make.Paper.Slot(cell);
            return item => items[slot.Object] = item;
        }).Count = 100;
        stage.Time.Run(0.3);
        int columns = (int)((page.Width - 20) / 200);
        items.First(static cell => cell.Value == 0).Key.Get<Selectable>()!.Select();

        for (int row = 1; row < 100 / columns; row++)
        {
            stage.Time.Press(KeyCode.Down);
            stage.Time.Run(0.2);
            Assert.That(EventSystem.Current.Selected is { } selected ? items[selected] : -1, Is.EqualTo(row * columns));
        }
    }

    [Test]
    public void ButtonPressesCountEvenIfTheStickIsNotCentred()
    {
        new SceneObject("Keys").Add<UIKeyInput>();
        stage.Time.Frame(events: new InputEvent.PadAxis(0, 0, 0.1f));
        int presses = 0;
        var button = make.Button(page, "lbl_ok");
        button.Clicked += () => presses++;
        button.Select();
        for (int i = 0; i < 20; i++) stage.Time.PressPad(0);
        Assert.That(presses, Is.EqualTo(20));
    }

    [Test]
    public void AnimatedCountersEndAtTheExactValue()
    {
        var counter = ResourceCounter.Build(make, page, ResourceType.Coins);
        var bar = make.Paper.Bar(page);
        var progress = bar.Object.Add<ProgressBarUiComponent>();
        counter.CountTo(123_456_789, 0.8f);
        progress.AnimateProgress(3, 100, 100);
        stage.Time.Run(1);

        Assert.That((counter.Amount, bar.Text, bar.Fraction), Is.EqualTo((123_456_789, "100 / 100", 1f)));
    }

    [Test]
    public void ACountdownStopsAtZeroAndReportsItOnce()
    {
        int endCount = 0;
        var label = make.Paper.Text(page, "");
        label.Object.Add<UITimerCounter>().StartTimer(new(26, 0, 0), () => endCount++);
        Assert.That(label.Text, Is.EqualTo("26:00:00"));
        label.Object.Get<UITimerCounter>()!.StartTimer(new(12, 11, 59, 0));
        Assert.That(label.Text, Is.EqualTo("12 days"), "long times are shown in days");

        label.Object.Get<UITimerCounter>()!.StartTimer(TimeSpan.FromMilliseconds(-1), () => endCount++);
        stage.Time.Run(0.2);

        Assert.That((label.Text, endCount), Is.EqualTo(("00:00:00", 1)));
    }

    [Test]
    public void ACountdownNeverExceedsItsInitialTime()
    {
        var clock = stage.Time.Add<TimeManager>();
        clock.Initialize();
        var label = make.Paper.Text(page, "");
        label.Object.Add<UITimerCounter>().StartTimer(new(1, 0, 0));
        clock.DebugOffset = TimeSpan.FromHours(-3);         // as if the player had set the clock back
        stage.Time.Run(0.1);
        Assert.That(label.Text, Is.EqualTo("01:00:00"));
    }

    [TestCase(-700, 0.04, 4, Description = "a fast swipe")]
    [TestCase(90, 0.02, 1, Description = "a short, quick swipe")]
    [TestCase(-120, 0.3, 2, Description = "a slow drag over less than half the distance between two elements")]
    [TestCase(-280, 0.3, 3, Description = "a slow drag over more than half the distance between two elements")]
    [TestCase(900, 0.02, 0, Description = "a fast swipe beyond the first element")]
    [TestCase(-200, 0.02, 3, 920, Description = "a quick swipe over wide elements")]
    public void ARowStopsWithAnElementInTheCentre(float distance, double frameTime, int expected, float step = 400)
    {
        var row = BuildRow(isEndless: false, step);
        row.SetElement(2);
        int finalIndex = -1;
        row.SnapEnded += index => finalIndex = index;

        Swipe(distance, frameTime);
        stage.Time.Run(2);

        Assert.That((finalIndex, -row.Content.AnchoredPosition.X / row.Step), Is.EqualTo((expected, (float)expected)));
    }

    [Test]
    public void ARowThatIsHiddenDuringADragAlsoStopsWithAnElementInTheCentre()
    {
        var row = BuildRow(isEndless: false);
        row.SetElement(2);
        stage.Time.DragAndHold(new(960, 540), new(860, 540));
        row.Object.SetActive(false);
        stage.Time.Frame(events: new InputEvent.MouseButton(0, false, new(860, 540)));
        row.Object.SetActive(true);
        stage.Time.Run(1);
        Assert.That(row.Content.AnchoredPosition.X, Is.EqualTo(-2 * row.Step));
    }

    [Test]
    public void AnEndlessRowStartsAgainAfterItsLastElement()
    {
        var row = BuildRow(isEndless: true);
        row.SetElement(4);
        row.ScrollToElement(5);
        stage.Time.Run(1);

        var first = (RectTransform)row.Content.Children[0];
        Assert.That(
            (row.CurrentIndex, Canvas.ToPixels(first.Position).X),
            Is.EqualTo((5, 960f)).Using<(int, float)>((a, b) => a.Item1 == b.Item1 && MathF.Abs(a.Item2 - b.Item2) < 1 ? 0 : 1));
    }

    [Test]
    public void FlyingImagesReportTheirLandingUnlessAPopupOpens([Values] bool isOverlay)
    {
        int landingCount = 0;
        for (int i = 0; i < 50; i++) UIPooldObjects.I.FlyImage(UIPooldObjects.I.GetResource(), default, new Vector3(3, 2, 0), 0.5f, () => landingCount++);
        stage.Time.Run(0.7);
        Assert.That((landingCount, FlyingCount), Is.EqualTo((50, 0)));

        UIPooldObjects.I.FlyImage(UIPooldObjects.I.GetResource(), default, new Vector3(3, 2, 0), 0.5f, () => landingCount++);
        for (int i = 0; i < 3; i++) UIPooldObjects.I.FlyResources(null, 5, 100, default, page, 1);
        stage.Time.Run(0.3);
        if (isOverlay) OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        else UiController.Open(PageStage.Outer);
        stage.Time.Run(2);
        Assert.That((landingCount, FlyingCount), Is.EqualTo((50, 0)), "the amounts have disappeared as well");
    }

    [Test]
    public void OnlyHighlightedButtonsCanBeClicked()
    {
        var home = stage.ButtonOf(PageStage.Home);
        var other = make.Button(page);
        other.Rect.AnchoredPosition = new(0, -300);
        int otherClicks = 0;
        other.Clicked += () => otherClicks++;

        UIFocusHighlighter.Highlight(UIManager.I.Object, other.Object);
        stage.Time.Click(home.Rect);
        stage.Time.Click(other.Rect);
        Assert.That((stage.Clicks[PageStage.Home], otherClicks), Is.EqualTo((0, 1)));

        UIFocusHighlighter.ResetAll();
        stage.Time.Click(home.Rect);
        Assert.That(stage.Clicks[PageStage.Home], Is.EqualTo(1));
    }

    /// <summary>Number of images and labels currently flying across the screen, such as coins on their way to the coin counter.</summary>
    private static int FlyingCount => UIPooldObjects.I.Transform.Children.Count(static child => child.Object.ActiveSelf);

    private UIRoulette BuildRow(bool isEndless, float step = 400)
    {
        var row = UIRoulette.Build(page, step, isEndless);
        for (int i = 0; i < 5; i++) _ = new SceneObject($"{i}", row.Content);
        row.RebuildElements();
        stage.Time.Frame();
        return row;
    }

    private void Swipe(float distance, double frameTime)
    {
        const int steps = 6;
        var from = new Vector2(960, 540);
        stage.Time.Frame(1 / 60.0, new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= steps; i++) stage.Time.Frame(frameTime, new InputEvent.PointerMoved(from + new Vector2(distance * i / steps, 0)));
        stage.Time.Frame(1 / 60.0, new InputEvent.MouseButton(0, false, from + new Vector2(distance, 0)));
    }
}
