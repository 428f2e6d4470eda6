using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class OverlayPopupsTest
{
    private readonly List<string> events = [];
    private PageStage pages = null!;

    private static OverlayPopupController Popups => OverlayPopupController.I;

    [SetUp]
    public void SetUp()
    {
        pages = new();
        events.Clear();
        OverlayPopupController.PopupShown += RecordShown;
        OverlayPopupController.PopupHidden += RecordHidden;
    }

    [TearDown]
    public void TearDown()
    {
        OverlayPopupController.PopupShown -= RecordShown;
        OverlayPopupController.PopupHidden -= RecordHidden;
        pages.Dispose();
    }

    [Test]
    public void PopupsAppearByPriorityAndThenInOrder()
    {
        foreach (var type in new[]
            { OverlayPopupType.Feedback, OverlayPopupType.PauseRound, OverlayPopupType.Quit, OverlayPopupType.GDPR, OverlayPopupType.NoInternet })
        {
            Popups.ShowPopup(type);
            pages.Time.Frames(3);
        }
        Assert.That(events, Is.EqualTo(["+Feedback", "-Feedback", "+Quit", "-Quit", "+NoInternet"]));

        events.Clear();
        while (!Popups.HasNoActivePopup())
        {
            Popups.HideCurrentPopup();
            pages.Time.Run(0.3);
        }
        Assert.That(
            events,
            Is.EqualTo(["-NoInternet", "+Quit", "-Quit", "+PauseRound", "-PauseRound", "+Feedback", "-Feedback", "+GDPR", "-GDPR"]),
            "a displaced popup waits behind others of the same priority");
        pages.Time.Run(0.5);
        Assert.That(UIBlurBack.I.IsShown || Popups.GetPopup(OverlayPopupType.GDPR)!.Object.IsActive, Is.False);
    }

    [Test]
    public void EveryPopupExistsAndHasAPriority([Values] OverlayPopupType type) =>
        Assert.That(() => new OverlayPopupRegistry().Add(Popups.GetPopup(type)!, []), Throws.Nothing);

    [Test]
    public void APopupRequestedWhileAnotherClosesWaitsItsTurn()
    {
        void RequestAnother(OverlayPopupType type)
        {
            OverlayPopupController.PopupHidden -= RequestAnother;
            Popups.ShowPopup(OverlayPopupType.GDPR);
        }
        OverlayPopupController.PopupHidden += RequestAnother;
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.HideCurrentPopup();
        Popups.HideCurrentPopup();
        Assert.That(events, Is.EqualTo(["+Feedback", "-Feedback", "+Feedback", "-Feedback", "+GDPR"]));
    }

    [Test]
    public void ThePageBehindAPopupCanChange()
    {
        Popups.ShowPopup(OverlayPopupType.Feedback);
        pages.Time.Run(0.5);
        UiController.ChangeScreen(PageStage.Shop);
        pages.Time.Run(0.5);
        Assert.That(UIBlurBack.I.IsShown);
        UIBlurBack.I.SkipNextAnimation();
        Popups.HideCurrentPopup();
        pages.Time.Run(1.5);
        Assert.That(UIBlurBack.I.IsShown, Is.False, "the background clears even if the expected next popup doesn't open");
    }

    [Test]
    public void APopupCanOnlyBeAnsweredOnce()
    {
        int retryCount = 0;
        Popups.ShowPopup(OverlayPopupType.NoInternet, (Action)(() => retryCount++));
        Popups.ShowPopup(OverlayPopupType.Feedback);
        var retryButton = Popups.GetPopup(OverlayPopupType.NoInternet)!.Object.GetInChildren<Button>()!;
        retryButton.Click();
        retryButton.Click();
        pages.Time.Run(0.3);
        Assert.That(retryCount, Is.EqualTo(1));
        Assert.That(events, Is.EqualTo(["+NoInternet", "-NoInternet", "+Feedback"]), "the second click doesn't close the next popup");
    }

    [Test]
    public void ASceneChangeClosesThePopupsOfTheScene()
    {
        using var game = StartCompleteGame();
        Popups.ShowPopup(OverlayPopupType.Quit);
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.ShowPopup(OverlayPopupType.NoInternet);
        events.Clear();

        SceneLoader.LoadScene(SceneId.Round);
        game.Stage.Run(3);
        Assert.That(game.Scene, Is.EqualTo("Round"));
        Assert.That(events, Is.Empty, "the popup stays open, because the game is waiting for the answer");
        Popups.HideCurrentPopup();
        Assert.That(Popups.HasNoActivePopup());

        Popups.ShowPopup(OverlayPopupType.Quit);
        SceneLoader.LoadScene(SceneId.Start);
        game.Stage.Run(3);
        Assert.That(Popups.HasNoActivePopup());
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Assert.That(events, Is.EqualTo(["-NoInternet", "+Quit", "-Quit", "+Feedback"]));
    }

    [Test]
    public void APopupWithADelayOfZeroAppearsInTheNextFrame()
    {
        Popups.ShowPopupDelayed(OverlayPopupType.Feedback, 0, () => events.Add("called"));
        Assert.That(events, Is.Empty);
        pages.Time.Frames(1);
        Assert.That(events, Is.EqualTo(["+Feedback", "called"]));
    }

    [Test]
    public void PopupsDescribeTheSituation()
    {
        var error = (ErrorOverlayPopup)Popups.GetPopup(OverlayPopupType.Error)!;
        error.Init("IOException: Disk full");
        Assert.That(ShowAndGetText(OverlayPopupType.Error), Does.StartWith("The disk is full"));
        Assert.That(ShowAndGetText(OverlayPopupType.Error), Does.StartWith("Go back to camp"), "the error message is only shown once");

        PendingBattleMode.Set(GameMode.WithFriendOffline);
        Assert.That(ShowAndGetText(OverlayPopupType.PauseRound), Is.EqualTo("It ends here, for both of you."));
    }

    private string ShowAndGetText(OverlayPopupType type)
    {
        Popups.ShowPopup(type);
        pages.Time.Run(0.3);
        string text = Popups.GetPopup(type)!.Object.GetAllInChildren<Label>().ElementAt(1).Text;
        Popups.HideCurrentPopup();
        pages.Time.Run(0.3);
        return text;
    }

    private StartedGame StartCompleteGame()
    {
        pages.Dispose();
        return new();
    }

    private void RecordShown(OverlayPopupType type) => events.Add($"+{type}");

    private void RecordHidden(OverlayPopupType type) => events.Add($"-{type}");
}
