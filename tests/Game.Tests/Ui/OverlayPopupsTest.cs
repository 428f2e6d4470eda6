using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class OverlayPopupsTest
{
    private readonly List<string> told = [];
    private PageStage pages = null!;

    private static OverlayPopupController Popups => OverlayPopupController.I;

    [SetUp]
    public void SetUp()
    {
        pages = new();
        told.Clear();
        OverlayPopupController.PopupShown += TellShown;
        OverlayPopupController.PopupHidden += TellHidden;
    }

    [TearDown]
    public void TearDown()
    {
        OverlayPopupController.PopupShown -= TellShown;
        OverlayPopupController.PopupHidden -= TellHidden;
        pages.Dispose();
    }

    [Test]
    public void TheMoreImportantComesFirstAndEqualOnesInTurn()
    {
        foreach (var type in new[] { OverlayPopupType.Feedback, OverlayPopupType.PauseRound, OverlayPopupType.Quit, OverlayPopupType.GDPR, OverlayPopupType.NoInternet })
        {
            Popups.ShowPopup(type);
            pages.Time.Frames(3);
        }
        Assert.That(told, Is.EqualTo(["+Feedback", "-Feedback", "+Quit", "-Quit", "+NoInternet"]));

        told.Clear();
        while (!Popups.HasNoActivePopup())
        {
            Popups.HideCurrentPopup();
            pages.Time.Run(0.3);
        }
        Assert.That(told, Is.EqualTo(
            ["-NoInternet", "+Quit", "-Quit", "+PauseRound", "-PauseRound", "+Feedback", "-Feedback", "+GDPR", "-GDPR"]), "a displaced popup waits behind others of the same priority");
        pages.Time.Run(0.5);
        Assert.That(UIBlurBack.I.IsShown || Popups.GetPopup(OverlayPopupType.GDPR)!.Object.IsActive, Is.False);
    }

    [Test]
    public void EveryPopupIsThereAndHasItsPlaceAmongThoseThatWait([Values] OverlayPopupType type) =>
        Assert.That(() => new OverlayPopupRegistry().Add(Popups.GetPopup(type)!, []), Throws.Nothing);

    [Test]
    public void WhoAsksWhileAnotherOneGoesWaitsForHisTurn()
    {
        void AskAgain(OverlayPopupType type)
        {
            OverlayPopupController.PopupHidden -= AskAgain;
            Popups.ShowPopup(OverlayPopupType.GDPR);
        }
        OverlayPopupController.PopupHidden += AskAgain;
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.HideCurrentPopup();
        Popups.HideCurrentPopup();
        Assert.That(told, Is.EqualTo(["+Feedback", "-Feedback", "+Feedback", "-Feedback", "+GDPR"]));
    }

    [Test]
    public void ThePageBehindChangesUnderAPopup()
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
    public void AnswersCountOnce()
    {
        int asked = 0;
        Popups.ShowPopup(OverlayPopupType.NoInternet, (Action)(() => asked++));
        Popups.ShowPopup(OverlayPopupType.Feedback);
        var again = Popups.GetPopup(OverlayPopupType.NoInternet)!.Object.GetInChildren<Button>()!;
        again.Click();
        again.Click();
        pages.Time.Run(0.3);
        Assert.That(asked, Is.EqualTo(1));
        Assert.That(told, Is.EqualTo(["+NoInternet", "-NoInternet", "+Feedback"]), "the second click doesn't close the next popup");
    }

    [Test]
    public void WithTheSceneGoThosePopupsThatBelongToIt()
    {
        using var game = Restart();
        Popups.ShowPopup(OverlayPopupType.Quit);
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Popups.ShowPopup(OverlayPopupType.NoInternet);
        told.Clear();

        SceneLoader.LoadScene(SceneId.Round);
        game.Stage.Run(3);
        Assert.That(game.Scene, Is.EqualTo("Round"));
        Assert.That(told, Is.Empty, "the popup stays open, because the game is waiting for the answer");
        Popups.HideCurrentPopup();
        Assert.That(Popups.HasNoActivePopup());

        Popups.ShowPopup(OverlayPopupType.Quit);
        SceneLoader.LoadScene(SceneId.Start);
        game.Stage.Run(3);
        Assert.That(Popups.HasNoActivePopup());
        Popups.ShowPopup(OverlayPopupType.Feedback);
        Assert.That(told, Is.EqualTo(["-NoInternet", "+Quit", "-Quit", "+Feedback"]));
    }

    [Test]
    public void AskedForWithADelayOfNothingAPopupComesInTheNextFrame()
    {
        Popups.ShowPopupDelayed(OverlayPopupType.Feedback, 0, () => told.Add("called"));
        Assert.That(told, Is.Empty);
        pages.Time.Frames(1);
        Assert.That(told, Is.EqualTo(["+Feedback", "called"]));
    }

    [Test]
    public void ThePopupSaysWhatHasHappened()
    {
        var error = (ErrorOverlayPopup)Popups.GetPopup(OverlayPopupType.Error)!;
        error.Init("IOException: Disk full");
        Assert.That(ShownText(OverlayPopupType.Error), Does.StartWith("The disk is full"));
        Assert.That(ShownText(OverlayPopupType.Error), Does.StartWith("Go back to camp"), "the error message is only shown once");

        PendingBattleMode.Set(GameMode.WithFriendOffline);
        Assert.That(ShownText(OverlayPopupType.PauseRound), Is.EqualTo("It ends here, for both of you."));
    }

    private string ShownText(OverlayPopupType type)
    {
        Popups.ShowPopup(type);
        pages.Time.Run(0.3);
        string text = Popups.GetPopup(type)!.Object.GetAllInChildren<Label>().ElementAt(1).Text;
        Popups.HideCurrentPopup();
        pages.Time.Run(0.3);
        return text;
    }

    private StartedGame Restart()
    {
        pages.Dispose();
        return new();
    }

    private void TellShown(OverlayPopupType type) => told.Add($"+{type}");

    private void TellHidden(OverlayPopupType type) => told.Add($"-{type}");
}
