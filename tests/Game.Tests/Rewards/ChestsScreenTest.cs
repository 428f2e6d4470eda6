using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class ChestsScreenTest
{
    /// <summary>How long the selected row takes to expand, in seconds.</summary>
    private const double ExpandDuration = 1;

    private StartedGame game = null!;

    private ChestBaseUIPanel SelectedRow => Rows.First(static row => row.IsSelected);

    private static Button ChestButton => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)!.ChestButton;

    private IEnumerable<ChestBaseUIPanel> Rows => game.Stage.Stage.FindAll<ChestBaseUIPanel>();

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void TheRowOfAnUnsoldChestDisappearsAfterTheLastIsOpened()
    {
        ChestProfile.SetChestValue(ChestType.Chest_tutor, 2);
        Open(ChestType.Chest_tutor);
        Assert.That((SelectedRow.Chest.Type, SelectedRow.IsExpanded, Rows.Count()), Is.EqualTo((ChestType.Chest_tutor, true, 5)));

        int ownedItemCount = CountOwnedItems();
        for (int remaining = 1; remaining >= 0; remaining--)
        {
            SelectedRow.OpenBigButton.Click();
            Assert.That(ChestProfile.GetChestValue(ChestType.Chest_tutor), Is.EqualTo(remaining));
            game.Stage.Run(0.5);
            Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName));
            UiController.Close(ChestOpeningPopup.PageName);
            game.Stage.Run(2);
        }

        Assert.That(CountOwnedItems(), Is.GreaterThan(ownedItemCount));
        Assert.That((Rows.Count(), SelectedRow.Chest.Type), Is.EqualTo((4, ChestType.Chest1)));
        SelectedRow.FirstButton.Click();
        game.Stage.Run(0.5);
        Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName), Is.False, "there is no chest to open");

        static int CountOwnedItems() =>
            SettingsProvider.GetChestSettings(ChestType.Chest_tutor)!.RewardItems.Count(static item => item.GetItemData().IsOwned());
    }

    [TestCase(true, ChestType.Chest2)]
    [TestCase(false, ChestType.Chest2, ChestType.Chest4)]
    public void TheChestButtonExpandsTheChestIfItIsTheOnlyKind(bool isExpanded, params ChestType[] owned)
    {
        foreach (var chest in owned) ChestProfile.SetChestValue(chest, 1);
        Open(ChestType.Chest2);
        UiController.ChangeScreen(BottomMainUI.PageName);
        ChestButton.Click();
        game.Stage.Run(1 + ExpandDuration);
        Assert.That((SelectedRow.Chest.Type, SelectedRow.IsExpanded), Is.EqualTo((ChestType.Chest2, isExpanded)));
    }

    [Test]
    public void TheChestButtonOpensTheChestThatItShowedWhenItWasClicked()
    {
        foreach (var chest in new[] { ChestType.Chest1, ChestType.Chest4 }) ChestProfile.SetChestValue(chest, 1);
        var picture = ChestButton.Object.GetAllInChildren<Image>().Single(static image => image.Name == "Picture");
        var former = picture.Sprite;
        game.Stage.RunUntil(() => picture.Sprite != former);
        game.Stage.Run(2.9);
        var clicked = picture.Sprite;
        ChestButton.Click();
        game.Stage.Run(2);
        Assert.That(Sprites.Get(SelectedRow.Chest.Sprite), Is.EqualTo(clicked));
    }

    [Test]
    public void EnterPressesTheOpenButtonInsteadOfTheRow()
    {
        ChestProfile.SetChestValue(ChestType.Chest1, 2);
        Open(ChestType.Chest1);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Run(0.5);
        Assert.That(UiController.IsPageOpen(ChestOpeningPopup.PageName));
    }

    [TestCase(null)]
    [TestCase(0.5, TestName = "A player who leaves the page after a purchase receives its rewards on the next visit")]
    [TestCase(0, TestName = "A player who leaves the page before a purchase is shown receives its rewards on the next visit")]
    public void APurchaseThatReachesTwoGoalsGivesTwoRewards(double? leavesAfter)
    {
        Open(ChestType.Chest1);
        var goals = SelectedRow.Chest.Milestones.Goals;
        ChestProfile.AddMilestoneProgress(ChestType.Chest1, goals[1].Goal);
        ChestProfile.AddChestValue(ChestType.Chest1, goals[1].Goal, ChestGainSource.Store);

        if (leavesAfter == 0) UiController.ChangeScreen(BottomMainUI.PageName);
        ChestsScreen.ShowPurchase(ChestType.Chest1, goals[1].Goal, 0.4f);
        Assert.That(EventSystem.Current.PointerEnabled, Is.EqualTo(leavesAfter == 0));

        if (leavesAfter is null)
        {
            SelectedRow.OpenBigButton.Select();
            game.Stage.Press(KeyCode.Enter);
            Assert.That(UiController.HasPopup, Is.False, "during the animation, the player can't open a chest with the keyboard either");
        }

        if (leavesAfter is { } seconds)
        {
            game.Stage.Run(seconds);
            UiController.ChangeScreen(BottomMainUI.PageName);
            Assert.That(EventSystem.Current.PointerEnabled, Is.True);
            game.Stage.Run(1);
            Open(ChestType.Chest1);
        }

        for (int reward = 1; reward <= 2; reward++)
        {
            Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(ReceiveRewardPopup.PageName), 5), $"reward {reward}");
            game.Stage.Run(2);
            Assert.That((ChestProfile.GetReceivedGoals(ChestType.Chest1), EventSystem.Current.PointerEnabled), Is.EqualTo((reward, true)));
            game.Stage.Press(KeyCode.Enter);
            game.Stage.Run(0.5);
        }
        game.Stage.Run(1);
        Assert.That((UiController.IsPageOpen(ReceiveRewardPopup.PageName), EventSystem.Current.PointerEnabled), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheListMarksAnItemThatThePlayerReceivesForAMilestone()
    {
        Open(ChestType.Chest4);
        var goals = SelectedRow.Chest.Milestones.Goals;
        ChestProfile.AddMilestoneProgress(ChestType.Chest4, goals[^1].Goal);
        ChestProfile.AddReceivedGoals(ChestType.Chest4, goals.Count - 1);
        // The reward must be a hat, because the list starts with them.
        foreach (var item in SelectedRow.Chest.RewardItems.Where(static item => item is { RarityType: RarityType.Legendary, CustomizeType: not CustomizeItemType.Hat }))
            ProfileManager.Profile.CustomizationProfile.AddNewCustomization(item.CustomizeType, item.ItemType);

        ChestsScreen.ShowPurchase(ChestType.Chest4, 0, 0);
        Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(ReceiveRewardPopup.PageName)));
        game.Stage.Run(2);
        game.Stage.Press(KeyCode.Enter, 1);
        Assert.That(game.Stage.Stage.FindAll<Painting>().Count(static mark => mark is { Name: "Check", Object.IsActive: true }), Is.EqualTo(1));
    }

    [Test]
    public void AChestOpenedDuringThePurchaseAnimationIsNoLongerCounted()
    {
        Open(ChestType.Chest1);
        ChestProfile.AddChestValue(ChestType.Chest1, 1, ChestGainSource.Store);
        ChestsScreen.ShowPurchase(ChestType.Chest1, 1, 0.4f);
        game.Stage.Run(0.6);
        SelectedRow.OpenBigButton.Click();
        game.Stage.Run(3);
        Assert.That(SelectedRow.Object.GetAllInChildren<PaperBadge>().First().Text, Is.EqualTo("×0"));
    }

    [Test]
    public void TheGlowOfAPurchaseIsGoneOnTheNextVisit()
    {
        Open(ChestType.Chest1);
        ChestsScreen.ShowPurchase(ChestType.Chest1, 1, 0);
        game.Stage.Run(0.1);
        UiController.ChangeScreen(BottomMainUI.PageName);
        game.Stage.Run(1);
        Open(ChestType.Chest1);
        var light = UiController.GetPanel(ChestsScreen.PageName)!.Object.GetAllInChildren<Painting>().Single(static picture => picture.Name == "Light");
        Assert.That(light.Alpha, Is.Zero);
    }

    [Test]
    public void WearableItemsAreTriedOnTogetherAndOthersAlone()
    {
        ChestRewardItemData hat = Make(CustomizeItemType.Hat, 1), otherHat = Make(CustomizeItemType.Hat, 2);
        ChestRewardItemData bow = Make(CustomizeItemType.Bow, 1), sticker = Make(CustomizeItemType.Sticker, 1);
        var tryOn = new ChestTryOn();

        tryOn.SetItems([hat, bow]);
        tryOn.Toggle(otherHat);
        Assert.That(tryOn.Items, Is.EqualTo(new[] { otherHat, bow }));

        tryOn.Toggle(sticker);
        Assert.That(tryOn.Items, Is.EqualTo(new[] { sticker }));
        tryOn.Toggle(sticker);
        Assert.That(tryOn.Items, Is.EqualTo(new[] { otherHat, bow }));
        tryOn.Toggle(otherHat);
        Assert.That(tryOn.Items, Is.EqualTo(new[] { bow }));

        static ChestRewardItemData Make(CustomizeItemType kind, int id) =>
            new() { CustomizeType = kind, ItemType = id, Sprite = "", IsDoubleProtected = false, RarityType = RarityType.Normal };
    }

    [TestCase(0, "0%")]
    [TestCase(0.00001, "0.01%")]
    [TestCase(0.0041, "0.4%")]
    [TestCase(0.0652, "6.5%")]
    [TestCase(0.243, "24%")]
    [TestCase(0.9963, "99.6%")]
    [TestCase(0.99999, "99.99%")]
    [TestCase(1, "100%")]
    public void ChancesAreNeverRoundedToImpossibleOrCertain(double chance, string text) => Assert.That(ChestInfoPopup.FormatChance(chance), Is.EqualTo(text));

    private void Open(ChestType chest)
    {
        ChestsScreen.Open(chest);
        game.Stage.Run(ExpandDuration);
    }
}
