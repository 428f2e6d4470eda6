/*
 * Follows the edge buttons of the home page through the tutorial's chest-only view, clicks each of
 * them and reads the analytics log, and buys an offer while scenes change. FindDoors and the
 * Button property are lazy queries that walk the current children at each use, so a test that
 * needs an earlier state has to copy it. Start creates the game on a fresh temporary folder and
 * lets it run before the test begins, and End disposes the game before the folder goes.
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
public partial class SideDoorsTest
{
    private string folder = null!;
    private StartedGame game = null!;

    private static ProfileData Profile => ProfileManager.Profile;

    private BottomMainDynamicButton Sides => game.Stage.Stage.Find<BottomMainDynamicButton>()!;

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
        SafeFile.RemoveFolder(folder);
    }

    [Test]
    public void TheTutorialShowsTheChestsAloneAndThenNoMoreThanThereWas()
    {
        // The array keeps the state before the tutorial, to be compared with the list at the end
        // of the test.
        string[] before = [.. FindDoors()];
        Assert.That(before, Is.EqualTo(["left Quests", "left Free", "left Royal", "left Daily", "right Offers", "right Shop", "right Chests"]));
        // Fetched while all buttons are visible, so that the place stored next is the normal one.
        var chests = Sides.GetChestButton();
        var place = chests.Rect.AnchoredPosition;
        // All hundred times are "now" and so lie in the past at the next check. This ends the
        // calendar event, whose button is then expected to stay away.
        Profile.ScheduleEventsData = new()
        {
            ConfigName = "Meta/Events/NewbieScheduleEventResourceSettings",
            Schedule = [.. Enumerable.Repeat(TimeManager.UtcNow, 100)],
        };
        Sides.ShowChest(true);
        game.Stage.Run(0.1);
        // Three facts in one comparison: only the chests are visible, they haven't moved, and they
        // still count as being on the right.
        Assert.That((FindDoors().Single(), chests.Rect.AnchoredPosition, Sides.IsChestButtonOnLeft), Is.EqualTo(("right Chests", place, false)));
        Sides.ShowChest(false);
        game.Stage.Frames(2);
        // Except keeps the order of the remaining names, so this also checks that the buttons
        // return in their old order.
        Assert.That(FindDoors(), Is.EqualTo(before.Except(["left Daily"])), "the calendar event has ended");
    }

    [Test]
    public void EachDoorLeadsSomewhereAndSixAreCounted()
    {
        // ToArray finishes the query before the first click. Otherwise the loop would go on
        // reading children of a page that the clicks replace.
        foreach (string name in FindDoors().Select(static door => door.Split(' ')[1]).ToArray())
        {
            Button.First(button => NameOf(button) == name).Click();
            game.Stage.Run(1.5);
            // The condition describes an undisturbed home page. If it still holds after the click,
            // the button did nothing, and its name appears in the failure message.
            Assert.That(
                UiController.IsPageShown(BottomMainUI.PageName) && !UiController.HasPopup && OverlayPopupController.I.HasNoActivePopup(),
                Is.False, name);
            while (!OverlayPopupController.I.HasNoActivePopup()) StandardOverlayPopup.HideStandardPopup();
            // Each round has to end on the home page, where the next button is looked up.
            UiController.ChangeScreen(BottomMainUI.PageName);
            game.Stage.Run(1);
        }

        // Disposing comes before reading the log, and happens again in the teardown.
        game.Dispose();
        string log = File.ReadAllText(Path.Combine(folder, "analytics.log"));
        // Is.EqualTo compares sequences, so a missing, additional or reordered report fails the
        // test.
        Assert.That(
            Icon().Matches(log).Select(static match => match.Groups[1].Value),
            Is.EqualTo(["free_reward", "daily_box", "daily_reward", "offer", "store", "chests"]));
    }

    [Test]
    public void AnOfferCanBePaidWhileScenesChange()
    {
        ProfileManager.SetResource(ResourceType.Gems, 10_000, ResourceGainSource.CheatPanel);
        var offer = OfferManager.Offers[0];
        OfferManager.ShowPopup(offer);
        game.Stage.Run(0.5);
        SceneLoader.ReloadStart();
        // Buying starts only when the extra layer no longer exists, so the purchase has to work
        // without it.
        Assert.That(game.Stage.RunUntil(static () => !ExtraLayerUI.Exists));
        offer.Buy();
        game.Stage.Run(3);
        Assert.That((offer.State, UiController.IsPageShown(BottomMainUI.PageName)), Is.EqualTo((OfferState.Purchased, true)));
    }

    /// <summary>
    /// Shares its name with the element type: Button.First reads this property, while
    /// Get&lt;Button&gt; means the type. OfType drops the nulls of children that have no button.
    /// </summary>
    private IEnumerable<Button> Button => Sides.Object.Rect.Children
        .Select(static child => child.Object.Get<Button>()).OfType<Button>()
        .Where(static button => button.Object.IsActive);

    /// <summary>
    /// Short texts and those starting with a digit are passed over, so a counter such as "1200"
    /// isn't taken for the name. Hidden labels are searched too.
    /// </summary>
    private static string? NameOf(Button door) => door.Object.GetAllInChildren<Label>(inactiveToo: true)
        .Select(static label => label.Text)
        .FirstOrDefault(static text => text.Length > 3 && char.IsLetter(text[0]));

    /// <summary>
    /// Returns the side and the name of each visible button. The left side comes first, and each side is listed from top to bottom.
    /// </summary>
    private IEnumerable<string> FindDoors() => Button.Where(static door => MathF.Abs(door.Rect.AnchoredPosition.X) == 104)
        .OrderBy(static door => door.Rect.AnchorMin.X).ThenByDescending(static door => door.Rect.AnchoredPosition.Y)
        .Select(static door => $"{(door.Rect.AnchorMin.X == 0 ? "left" : "right")} {NameOf(door)}");

    /// <summary>
    /// Group 1 captures the icon's value, made of word characters only: "daily_box" fits, while a
    /// value with a hyphen wouldn't match.
    /// </summary>
    [GeneratedRegex("\"ui_test_result\".*\"icon\":\"(\\w+)\"")]
    private static partial Regex Icon();
}
