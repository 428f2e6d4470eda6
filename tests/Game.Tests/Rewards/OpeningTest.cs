/*
 * Drives the popups that open chests and gifts with simulated keys and clicks. Opening grants the
 * contents at once, and the cards are then dealt, turned and dismissed purely for show, so the
 * tests compare the profile before and after opening and then follow the page to its end. Each
 * test has its own game, and every input is followed by a pause that lets the animation settle.
 * The advert cases are the exception to the early grant: the extra card is only added once the
 * advert has been watched.
 */
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class OpeningTest
{
    /// <summary>Time until all cards are laid out, in seconds.</summary>
    private const double DealDuration = 2;

    /// <summary>Time to wait after each input, in seconds.</summary>
    private const double InputPause = 0.6;

    private StartedGame game = null!;

    private static ChestSettings Chest => SettingsProvider.GetChestSettings(ChestType.Chest4)!;

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End()
    {
        // This flag is static and outlives the game, so it would otherwise offer adverts in later
        // tests.
        AppState.HasAdverts = false;
        game.Dispose();
    }

    [TestCase(KeyCode.Enter, TestName = "A chest is opened card by card")]
    [TestCase(KeyCode.Escape, TestName = "Escape shows all cards of a chest at once")]
    public void TheContentsOfAChestAreReceivedBeforeItIsOpened(KeyCode key)
    {
        // With two chests in stock, the remaining 1 shows that opening takes a single chest, and
        // does so before any input.
        ChestProfile.AddChestValue(Chest.Type, 2, ChestGainSource.CheatPanel);
        int before = CountRareItems();
        ChestOpeningPopup.Open(Chest);
        Assert.That(ChestProfile.GetChestValue(Chest.Type), Is.EqualTo(1));
        Assert.That(CountRareItems(), Is.GreaterThan(before));

        game.Stage.Run(DealDuration);
        var cards = game.Stage.Stage.FindAll<RewardCard>().ToArray();
        // A card at 0 degrees is still face down, which proves that dealing alone reveals nothing.
        // At 180 degrees it has been turned over.
        Assert.That(cards, Has.Length.GreaterThan(Chest.CardsNumber).And.All.Property(nameof(RewardCard.Degrees)).Zero);

        // Enter takes one input more than there are cards: five cards need six, the second of
        // which is a click. A single Escape turns them all.
        int presses = key == KeyCode.Enter ? cards.Length + 1 : 1;
        for (int i = 0; i < presses; i++)
        {
            if (i == 1) Click();                            // the keyboard still works after a click
            else Press(key);
        }
        Assert.That(cards, Has.All.Property(nameof(RewardCard.Degrees)).EqualTo(180));

        Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName));
        // The page stays open once everything is revealed, and it takes a further key press to
        // leave it.
        Press(key);
        Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName), Is.False);
        Assert.That(game.Stage.Errors, Is.Empty);

        static int CountRareItems() => ProfileManager.Profile.CustomizationProfile.GetOpenItemsCountByRarity(RarityType.Epic)
            + ProfileManager.Profile.CustomizationProfile.GetOpenItemsCountByRarity(RarityType.Legendary);
    }

    [Test]
    public void ADoubleClickOnTakeAllStillShowsTheCards()
    {
        ChestProfile.AddChestValue(Chest.Type, 1, ChestGainSource.CheatPanel);
        ChestOpeningPopup.Open(Chest);
        game.Stage.Run(DealDuration);
        var takeAll = game.Stage.Stage.FindAll<Button>().Single(static button => button.Object.GetInChildren<Label>() is { Text: "Take all" });
        // The position is stored before the first click, so the second one hits the same spot even
        // if the button has gone by then. It must not count as the input that closes the page.
        var position = Canvas.CenterOf(takeAll.Rect);
        for (int i = 0; i < 2; i++) game.Stage.Click(position);
        game.Stage.Run(1);
        Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName));
    }

    [Test]
    public void EscapeContinuesAnOpeningEvenIfThePageBehindItChanges()
    {
        ChestProfile.AddChestValue(Chest.Type, 1, ChestGainSource.CheatPanel);
        ChestsScreen.Open(Chest.Type);
        game.Stage.Run(InputPause);
        ChestOpeningPopup.Open(Chest);
        game.Stage.Run(DealDuration);
        // The screen behind goes away while the popup is still on top. The popup must keep
        // receiving Escape: the first press reveals the cards, the second closes it and leaves no
        // popup active.
        UiController.BackScreen();
        game.Stage.Run(InputPause);
        for (int i = 0; i < 2; i++) Press(KeyCode.Escape);
        Assert.That((UiController.IsPageOpen(ChestOpeningPopup.PageName), OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((false, true)));
    }

    [TestCase(null, 0, TestName = "Without adverts a gift has no extra card")]
    [TestCase(false, 0, TestName = "A player who stops the advert doesn't receive the extra card")]
    [TestCase(true, 3, TestName = "A player who watches the advert receives the extra card")]
    public void AnAdvertCanAddACardToAGift(bool? watches, int gain)
    {
        // Null leaves adverts switched off, while true or false becomes the answer of the fake
        // service to whether the player watched to the end.
        if (watches is { } watched) FakeAdService.EnableAdverts(_ => watched);
        ProfileManager.Profile.CurGiftRewardedVideoCountCardADS = 1;
        bool isPaid = false, isClosed = false;
        GiftOpeningPopup.Open(CreateGiftWithExtraCard(3), arena: 1, pay: () => isPaid = true, onClosed: () => isClosed = true);
        // Payment has to happen during the call itself, before a frame has run.
        Assert.That(isPaid);

        game.Stage.Run(DealDuration);
        // The gift's own contents are already in the profile here, so a later difference can only
        // come from the extra card.
        int before = CountMaterials();
        Press(KeyCode.Escape);
        Press(KeyCode.Escape);
        // The second Escape closes the popup if there is nothing more to offer. With adverts it
        // stays open for the extra card.
        Assert.That(isClosed, Is.EqualTo(watches is null));
        if (watches is null) return;

        Press(KeyCode.Enter);
        Assert.That(CountMaterials(), Is.EqualTo(before + gain));
        // The allowance of one advert card is only used up by a watched advert. A player who stops
        // it keeps the 1.
        Assert.That(ProfileManager.Profile.CurGiftRewardedVideoCountCardADS, Is.EqualTo(gain > 0 ? 0 : 1));
        game.Stage.Run(5);
        Press(KeyCode.Escape);
        Assert.That(isClosed);

        // All resources are summed, so the result doesn't depend on which epic material the extra
        // card shows.
        static int CountMaterials() => ProfileManager.Profile.ResourcesValue.Values.Sum();
    }

    /// <summary>Returns a gift that offers an extra card for watching an advert.</summary>
    /// <param name="amount">Number of materials on the extra card.</param>
    private static GiftSettings CreateGiftWithExtraCard(int amount) => SettingsProvider.GetGiftSettings(GiftType.Gift1) with
    {
        CountCardADS = new Dictionary<RarityType, int> { [RarityType.Epic] = 1 },
        NumberResourcesCardADS = new Dictionary<RarityType, int> { [RarityType.Epic] = amount },
        MinMaxCountResource = new Dictionary<RarityType, ValueData> { [RarityType.Epic] = new(amount, amount) },
    };

    private void Click() => game.Stage.Click(new Vector2(500, 500), InputPause);

    private void Press(KeyCode key) => game.Stage.Press(key, InputPause);
}
