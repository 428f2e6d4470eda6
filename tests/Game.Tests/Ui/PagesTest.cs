using Kelthorn.Engine;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class PagesTest
{
    private readonly List<string> pageEvents = [];
    private PageStage pages = null!;

    [SetUp]
    public void SetUp()
    {
        pages = new();
        pageEvents.Clear();
        UiController.PageOpened += RecordOpened;
        UiController.PageClosed += RecordClosed;
    }

    [TearDown]
    public void TearDown()
    {
        UiController.PageOpened -= RecordOpened;
        UiController.PageClosed -= RecordClosed;
        pages.Dispose();
    }

    [Test]
    public void TheBackgroundStaysBlurredWhileOnePopupReplacesAnother()
    {
        UiController.Open(PageStage.Outer);
        pages.Time.Run(2);
        var blur = pages.Time.Stage.FindAll<Painting>().Single(static painting => painting.Object.Name == "Blur");
        PageStage.Panel(PageStage.Outer).Get<PopupFrame>()!.Closed = static () =>
        {
            UiController.Close(PageStage.Outer);
            UiController.Open(PageStage.Inner);
        };
        pages.Time.Frame(0.1, new InputEvent.Key(KeyCode.Escape, true)); // opening a popup can cause a long frame
        for (int i = 0; i < 5; i++)
        {
            Assert.That(blur.Alpha, Is.EqualTo(1));
            pages.Time.Frame();
        }

        pages.Time.Run(0.5);
        using var picture = SKBitmap.FromImage(pages.Time.Stage.Renderer.Snapshot(scale: 0.1f));
        Assert.That(picture.GetPixel(56, 54), Is.EqualTo(picture.GetPixel(56, 90)), "the first popup, which was wider, isn't part of the background");
    }

    [TestCase("name")]
    [TestCase("cross")]
    [TestCase("escape")]
    [TestCase("keys")]
    public void APopupOpensOverItsPageAndClosesAgain(string closeMethod)
    {
        pages.Time.Click(pages.ButtonOf(PageStage.Home).Rect);
        pages.Time.Run(0.5);
        Assert.That(UiController.IsPageOpen(PageStage.Outer) && UIBlurBack.I.IsShown);
        pages.Time.Click(pages.ButtonOf(PageStage.Home).Rect);
        Assert.That(pages.Clicks[PageStage.Home], Is.EqualTo(1), "clicks don't reach the page behind a popup");

        switch (closeMethod)
        {
            case "name": UiController.Close(PageStage.Outer); break;
            case "cross": pages.Time.Click(PageStage.Panel(PageStage.Outer).Get<PopupFrame>()!.CloseButton!.Rect); break;
            case "escape": pages.Time.Press(KeyCode.Escape); break;
            default:
                foreach (var key in new[] { KeyCode.Down, KeyCode.Up, KeyCode.Enter })
                {
                    pages.Time.Press(key);
                    pages.Time.Run(0.3);
                }
                break;
        }

        pages.Time.Run(0.7);
        Assert.That(
            (UiController.IsPageOpen(PageStage.Outer), UIBlurBack.I.IsShown, PageStage.Panel(PageStage.Outer).Object.IsActive),
            Is.EqualTo((false, false, false)));
        Assert.That(pageEvents, Is.EqualTo(["+OuterPopup", "-OuterPopup"]));
        pages.Time.Click(pages.ButtonOf(PageStage.Home).Rect);
        Assert.That(pages.Clicks[PageStage.Home], Is.EqualTo(2));
    }

    [Test]
    public void ChangingTheScreenClosesPopupsAndCanBeUndone()
    {
        UiController.Open(PageStage.Outer);
        UiController.Open(PageStage.Inner);
        pages.Time.Run(0.5);
        pageEvents.Clear();
        UiController.ChangeScreen(PageStage.Shop);
        Assert.That(UIBlurBack.I.IsShown || PageStage.Panel(PageStage.Outer).Object.IsActive, Is.False, "popups disappear immediately");
        Assert.That(pageEvents, Is.EqualTo(["-BottomMainScreen", "+ShopScreen"]));
        pages.Time.Run(0.5);

        pages.Time.Click(pages.ButtonOf(PageStage.Shop).Rect);
        Assert.That((UiController.IsPageShown(PageStage.Home), UiController.IsPageShown(PageStage.Shop)), Is.EqualTo((true, false)));
        pages.Time.Run(0.5);
        UiController.BackScreen();
        UiController.BackScreen();
        Assert.That(PageStage.Panel(PageStage.Home).Object.IsActive, "going back never leaves the player without a screen");
    }

    [Test]
    public void AScreenReachedByGoingBackCanBeClosed()
    {
        UiController.ChangeScreen(PageStage.Shop);
        UiController.BackScreen();
        UiController.Close(PageStage.Home);
        Assert.That(UiController.IsPageShown(PageStage.Home), Is.False);
    }

    [Test]
    public void OnlyTheNewestPopupIsVisibleAndEscapeClosesItFirst()
    {
        UiController.Open(PageStage.Outer);
        pages.Time.Run(0.5);
        UiController.Open(PageStage.Inner);
        pages.Time.Run(0.5);
        var inner = PageStage.Panel(PageStage.Inner).Transform;
        Assert.That(inner.Parent!.Children[inner.SiblingIndex - 1].Object.Name, Is.EqualTo("Blur"));

        pages.Time.Press(KeyCode.Escape);
        pages.Time.Frame(0.6);                              // on a slow computer
        pages.Time.Press(KeyCode.Escape);
        pages.Time.Run(0.3);
        Assert.That(
            (UiController.IsPageOpen(PageStage.Inner), UiController.IsPageOpen(PageStage.Outer)), Is.EqualTo((false, true)),
            "the second press is ignored because it comes too soon");

        UIHardBackManager.I.IsBlocked = true;
        pages.Time.Press(KeyCode.Escape);
        pages.Time.Run(0.3);
        Assert.That(UiController.IsPageOpen(PageStage.Outer));
        UIHardBackManager.I.IsBlocked = false;
        pages.Time.Press(KeyCode.Escape);
        pages.Time.Run(0.3);
        Assert.That(UiController.IsPageOpen(PageStage.Outer), Is.False);
    }

    [Test]
    public void EscapeAndClicksAlwaysReachTheTopmostPage()
    {
        UiController.Open(PageStage.Inner);
        pages.Time.Run(0.5);
        UiController.Open(PageStage.Outer);                 // created before the inner popup, but opened after it
        pages.Time.Run(0.5);
        int homeEscapeCount = 0;
        PageStage.Panel(PageStage.Home).Object.Add(new UIOnHardBack { Clicked = () => homeEscapeCount++ });
        var hit = EventSystem.Current.FindFirst(Canvas.ToPixels(default));
        Assert.That((UiController.TopPopup, hit?.Object.Transform.IsWithin(PageStage.Panel(PageStage.Outer).Transform)),
            Is.EqualTo((PageStage.Panel(PageStage.Outer), (bool?)true)));

        foreach (var (inner, outer, home) in new[] { (true, false, 0), (false, false, 0), (false, false, 1) })
        {
            pages.Time.Press(KeyCode.Escape);
            pages.Time.Run(0.6);
            Assert.That(
                (UiController.IsPageOpen(PageStage.Inner), UiController.IsPageOpen(PageStage.Outer), homeEscapeCount),
                Is.EqualTo((inner, outer, home)));
        }
    }

    [Test]
    public void TheSelectionMovesToThePopupBelowWhenTheTopmostCloses()
    {
        pages.Time.Press(KeyCode.Down);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        pages.Time.Run(0.5);
        UiController.Open(PageStage.Inner);
        pages.Time.Run(0.5);
        Assert.That(EventSystem.Current.Selected?.Transform.IsWithin(OverlayPopupController.I.Transform), Is.True);
        OverlayPopupController.I.HideCurrentPopup();
        pages.Time.Run(0.5);
        Assert.That(EventSystem.Current.Selected, Is.EqualTo(pages.ButtonOf(PageStage.Inner).Object));
    }

    [Test]
    public void ThePageFollowsTheLastOfSeveralQuickCalls()
    {
        UiController.Open(PageStage.Outer);
        pages.Time.Frames(4);
        UiController.Close(PageStage.Outer);
        pages.Time.Frames(4);
        UiController.Open(PageStage.Outer);
        pages.Time.Run(0.5);
        Assert.That(UiController.IsPageOpen(PageStage.Outer));
        pages.Time.Click(pages.ButtonOf(PageStage.Outer).Rect);
        Assert.That(pages.Clicks[PageStage.Outer], Is.EqualTo(1));
    }

    [Test]
    public void PanelsReportTheEndOfTheirAnimationEvenIfItIsInterrupted()
    {
        var panelEvents = new List<string>();
        var plain = new SceneObject("Plain", UIManager.I.Transform).Add<UiPanel>();
        plain.Object.SetActive(false);
        plain.OnShown += _ => panelEvents.Add("plain shown");
        plain.OnHidden += _ => panelEvents.Add("plain hidden");
        plain.Show();
        plain.Hide();
        Assert.That(panelEvents, Is.EqualTo(["plain shown", "plain hidden"]), "panels without an animation appear and disappear immediately");

        panelEvents.Clear();
        var panel = PageStage.Panel(PageStage.Outer);
        panel.OnHidden += _ => panelEvents.Add("hidden");
        panel.Show();
        pages.Time.Run(0.5);
        panel.Hide();
        var root = panel.Transform.Parent!.Object;
        root.SetActive(false);
        root.SetActive(true);
        Assert.That(panelEvents, Is.EqualTo(["hidden"]));
        Assert.That(panel.Object.IsActive, Is.False);
    }

    private void RecordOpened(UiPageInfo page) => pageEvents.Add($"+{page.Name}");

    private void RecordClosed(UiPageInfo page) => pageEvents.Add($"-{page.Name}");
}
