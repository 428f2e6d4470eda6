using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Ui;
using SkiaSharp;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>Tests that a frame only redraws the changed parts of a page, and that the result looks like a complete redraw.</summary>
public sealed class PartialRedrawTest
{
    private const int Width = 960, Height = 540, Frames = 25;

    private StartedGame game = null!;
    private SKSurface window = null!;

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        game.Stage.Stage.Screen.Resize(Width, Height);
        window = SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        game.Stage.Stage.Draw(window);
        if (!OverlayPopupController.I.HasNoActivePopup()) OverlayPopupController.I.HideCurrentPopup();
        CheckPicture("first page");
    }

    [TearDown]
    public void TearDown()
    {
        window.Dispose();
        game.Dispose();
    }

    [Test]
    public void PartialRedrawsLookLikeCompleteOnes()
    {
        foreach (float x in new[] { 0.1f, 0.5f, 0.86f, 0.93f, 0.98f })
        {
            game.Stage.Frame(events: new InputEvent.PointerMoved(new(Width * x, Height * (x > 0.9f ? 0.95f : 0.1f))));
            CheckPicture($"the pointer at {x}");
        }

        UiController.Open(SettingsPopup.PageName);
        CheckPicture("settings");
        UiController.Close(SettingsPopup.PageName);
        CheckPicture("first page again");

        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        CheckPicture("wardrobe");
        ArcherMenuModel.I.ChangePose(5, 0.2f);
        CheckPicture("another pose");

        UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(TournamentScreenUI.PageName));
        CheckPicture("a cover");
        game.Stage.Run(2);
        CheckPicture("arenas");
        game.Stage.Stage.Find<UIRoulette>()!.ScrollToElement(4);
        CheckPicture("other arenas");
    }

    [Test]
    public void AnUnchangedPageIsNotRedrawn()
    {
        UiController.Open(SettingsPopup.PageName);
        game.Stage.Run(2);
        Draw();
        Draw();
        Assert.That(Draw().IsEmpty);
        game.Stage.Stage.FindAll<Label>().First(static label => label.Text == "English").Text = "Deutsch";
        Assert.That(Draw().IsEmpty, Is.False);
    }

    private void CheckPicture(string situation)
    {
        for (int i = 0; i < Frames; i++) Draw();
        using var expected = SKBitmap.FromImage(game.Stage.Stage.Renderer.Snapshot());
        using var actual = SKBitmap.FromImage(window.Snapshot());
        int visibleDifferences = 0;
        for (int i = 0; i < actual.ByteCount; i++)
            if (Math.Abs(actual.GetPixelSpan()[i] - expected.GetPixelSpan()[i]) > 48) visibleDifferences++;
        Assert.That(visibleDifferences, Is.LessThan(20), situation);
    }

    private SKRectI Draw()
    {
        game.Stage.Stage.Advance(1 / 60.0);
        var changed = game.Stage.Stage.Draw(window, keepsLastFrame: true);
        game.Stage.Stage.EndFrame();
        return changed;
    }
}
