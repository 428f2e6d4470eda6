using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>Tests random clicks, key presses and window resizes that come faster than pages can open and close.</summary>
public class RapidInputTest
{
    private const int ActionCount = 100;

    private static readonly KeyCode[] keys = [KeyCode.Up, KeyCode.Down, KeyCode.Left, KeyCode.Right, KeyCode.Enter, KeyCode.Escape];
    private static readonly (int Width, int Height)[] windowSizes = [(1280, 720), (1920, 1080), (2560, 1080), (1600, 1200), (700, 1000)];

    [Test]
    public void PagesStillRespondAfterwards([Range(1, 12)] int seed)
    {
        using var pages = new PageStage();
        var random = new Random(seed);
        for (int i = 0; i < ActionCount; i++)
        {
            DoRandomAction(pages, random);
            pages.Time.Frames(random.Next(1, 12));
        }

        pages.Time.Stage.Screen.Resize(1920, 1080);
        pages.Time.Run(1);
        for (int i = 0; i < 12 && !OverlayPopupController.I.HasNoActivePopup(); i++) CloseTop();
        for (int i = 0; i < 3; i++) CloseTop();
        Assert.That(OverlayPopupController.I.HasNoActivePopup());

        Assert.That(UIBlurBack.I.IsShown, Is.False);
        var screen = UiController.IsPageShown(PageStage.Home) ? PageStage.Home : PageStage.Shop;
        int clicksBefore = pages.Clicks[screen];
        pages.Time.Click(pages.ButtonOf(screen).Rect);
        Assert.That(pages.Clicks[screen], Is.EqualTo(clicksBefore + 1));

        void CloseTop()
        {
            if (!OverlayPopupController.I.HasNoActivePopup()) OverlayPopupController.I.HideCurrentPopup();
            else pages.Time.Press(KeyCode.Escape);
            pages.Time.Run(0.7);
        }
    }

    private static void DoRandomAction(PageStage pages, Random random)
    {
        switch (random.Next(10))
        {
            case < 3:
                var buttons = pages.Time.Stage.FindAll<Button>().ToArray();
                pages.Time.Click(buttons[random.Next(buttons.Length)].Rect);
                break;
            case < 5:
                var position = new Vector2(random.NextSingle(), random.NextSingle()) * pages.Time.Stage.Screen.Size;
                pages.Time.Frame(0.01, new InputEvent.MouseButton(0, true, position), new InputEvent.MouseButton(0, false, position));
                break;
            case < 8:
                pages.Time.Press(keys[random.Next(keys.Length)]);
                break;
            case 8:
                var (width, height) = windowSizes[random.Next(windowSizes.Length)];
                pages.Time.Stage.Screen.Resize(width, height);
                break;
            default:
                UiController.ChangeScreen(random.Next(2) == 0 ? PageStage.Home : PageStage.Shop);
                break;
        }
    }
}
