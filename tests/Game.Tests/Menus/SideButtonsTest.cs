/*
 * Checks which buttons the home page shows at its edges, that each of them leads somewhere, and
 * that an offer can be bought during a scene reload. Buttons are identified by side and label
 * text: FindButtonNames filters VisibleButtons by position and takes the text from NameOf, so a
 * changed label or position changes the expected lists. Each test has its own temporary data
 * folder, which also receives the analytics log, and End disposes the game before deleting it.
 */
using System.Text.RegularExpressions;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

/// <summary>Tests the buttons along the left and right edges of the home page.</summary>
public partial class SideButtonsTest
{
    private string folder = null!;
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private BottomMainDynamicButton SideButtons => game.Stage.Stage.Find<BottomMainDynamicButton>()!;

    [SetUp]
    public void Start()
    {
        folder = Directory.CreateTempSubdirectory().FullName;
        game = new(dataFolder: folder);
        game.Stage.Run(2);
    }

    [TearDown]
    public void End()
    {
        game.Dispose();
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void TheTutorialCanHideAllButtonsExceptTheChests()
    {
        // Copied into an array because FindButtonNames is lazy and would otherwise list the
        // buttons of the moment when it is compared.
        string[] namesBefore = [.. FindButtonNames()];
        Assert.That(namesBefore, Is.EqualTo(["left Quests", "left Free", "left Royal", "left Daily", "right Offers", "right Shop", "right Chests"]));

        var chests = SideButtons.GetChestButton();
        var position = chests.Rect.AnchoredPosition;
        // Every entry of the schedule is the current time, so the event is over when the buttons
        // are listed again and "left Daily" must be missing.
        Profile.ScheduleEventsData = new()
        {
            ConfigName = "Meta/Events/NewbieScheduleEventResourceSettings",
            Schedule = [.. Enumerable.Repeat(TimeManager.UtcNow, 100)],
        };

        SideButtons.ShowChest(true);
        game.Stage.Run(0.1);
        // Single throws unless exactly one button is visible, which proves that the others are
        // hidden. The chest button must also have kept its position.
        Assert.That((FindButtonNames().Single(), chests.Rect.AnchoredPosition, SideButtons.IsChestButtonOnLeft), Is.EqualTo(("right Chests", position, false)));

        SideButtons.ShowChest(false);
        game.Stage.Frames(2);
        Assert.That(FindButtonNames(), Is.EqualTo(namesBefore.Except(["left Daily"])), "the calendar event has ended");
    }

    [Test]
    public void EveryButtonOpensSomethingAndSixAreReported()
    {
        // The names are collected before the first click, because the clicks leave the home page.
        // Split turns "left Quests" into "Quests", so this works only for names of one word.
        foreach (string name in FindButtonNames().Select(static button => button.Split(' ')[1]).ToArray())
        {
            // Looked up again in each round, since the page may have changed in between.
            VisibleButtons.First(button => NameOf(button) == name).Click();
            game.Stage.Run(1.5);
            // At least one of three things must have happened: the home page is gone, a popup is
            // open, or an overlay popup is active.
            Assert.That(
                UiController.IsPageShown(BottomMainUI.PageName) && !UiController.HasPopup && OverlayPopupController.I.HasNoActivePopup(),
                Is.False, name);
            while (!OverlayPopupController.I.HasNoActivePopup()) StandardOverlayPopup.HideStandardPopup();
            UiController.ChangeScreen(BottomMainUI.PageName);
            game.Stage.Run(1);
        }

        // The game is closed before its log is read. End disposes it a second time, so Dispose
        // must allow that.
        game.Dispose();
        string log = File.ReadAllText(Path.Combine(folder, "analytics.log"));
        // Seven buttons were clicked but six entries are expected, in the order of the clicks.
        Assert.That(
            Icon().Matches(log).Select(static match => match.Groups[1].Value),
            Is.EqualTo(["free_reward", "daily_box", "daily_reward", "offer", "store", "chests"]));
    }

    [Test]
    public void AnOfferCanBeBoughtDuringASceneChange()
    {
        ProfileManager.SetResource(ResourceType.Gems, 10_000, ResourceGainSource.CheatPanel);
        var offer = OfferManager.Offers[0];
        OfferManager.ShowPopup(offer);
        game.Stage.Run(0.5);
        SceneLoader.ReloadStart();
        // Once this layer is gone, the purchase falls into the middle of the reload.
        Assert.That(game.Stage.RunUntil(static () => !ExtraLayerUI.Exists));
        offer.Buy();
        game.Stage.Run(3);
        Assert.That((offer.State, UiController.IsPageShown(BottomMainUI.PageName)), Is.EqualTo((OfferState.Purchased, true)));
    }

    private IEnumerable<Button> VisibleButtons => SideButtons.Object.Rect.Children
        .Select(static child => child.Object.Get<Button>()).OfType<Button>()
        .Where(static button => button.Object.IsActive);

    /// <summary>
    /// Takes the first text of at least four characters that starts with a letter: "Free" is
    /// accepted, while "New" and "12:30" are skipped. The result is null if no label fits.
    /// </summary>
    private static string? NameOf(Button button) => button.Object.GetAllInChildren<Label>(includeInactive: true)
        .Select(static label => label.Text)
        .FirstOrDefault(static text => text.Length > 3 && char.IsLetter(text[0]));

    /// <summary>
    /// Returns the side and name of each visible button, such as "left Quests". The left side comes first, and each side is listed from top
    /// to bottom.
    /// </summary>
    private IEnumerable<string> FindButtonNames() => VisibleButtons.Where(static button => MathF.Abs(button.Rect.AnchoredPosition.X) == 104)
        .OrderBy(static button => button.Rect.AnchorMin.X).ThenByDescending(static button => button.Rect.AnchoredPosition.Y)
        .Select(static button => $"{(button.Rect.AnchorMin.X == 0 ? "left" : "right")} {NameOf(button)}");

    /// <summary>
    /// The dot doesn't match a line break, so the event name and its icon must be on the same line
    /// of the log.
    /// </summary>
    [GeneratedRegex("\"ui_test_result\".*\"icon\":\"(\\w+)\"")]
    private static partial Regex Icon();
}
