using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class UpgradeTest
{
    private static readonly Upgrade bow = new(UpgradeItemType.Bow);

    private StartedGame game = null!;

    private Button Button => game.Stage.Stage.FindAll<UpgradeWindow>().Single().FocusButton!;

    [SetUp]
    public void Start() => game = new();

    [TearDown]
    public void End() => game.Dispose();

    [TestCase(UpgradeItemType.Bow, ArrowheadType.None, 1, 0, 0, true)]
    [TestCase(UpgradeItemType.Arrows, ArrowheadType.Empty, 3, 0, 0, true)]
    [TestCase(UpgradeItemType.Heart, ArrowheadType.None, 1, -1, 0, false)]
    [TestCase(UpgradeItemType.Shield, ArrowheadType.None, 1, 0, -1, false)]
    [TestCase(UpgradeItemType.Flag, ArrowheadType.None, 15, 100000, 100000, false)]
    [TestCase(UpgradeItemType.Arrows, ArrowheadType.Ghost, 0, 100000, 100000, false)]
    public void AnUpgradeIsBoughtAtItsPriceOrNothingChanges(
        UpgradeItemType item, ArrowheadType arrow, int level, int extraCoins, int extraCards, bool isBought)
    {
        var upgrade = new Upgrade(item, arrow);
        ProfileManager.SetUpgradeItemLevel(item, level, arrow);
        int coins = (upgrade.NextLevel?.CoinsCost ?? 0) + extraCoins, cards = (upgrade.NextLevel?.CorrespondingResourceCost ?? 0) + extraCards;
        SetResources(upgrade, coins, cards);

        int strength = ProfileManager.Profile.PlayerStrength, gain = upgrade.StrengthGain, saveCount = 0;
        ProfileManager.SaveRequested += Count;
        bool succeeded = upgrade.TryBuy();
        ProfileManager.SaveRequested -= Count;

        Assert.That((succeeded, upgrade.Level, saveCount), Is.EqualTo(isBought ? (true, level + 1, 1) : (false, level, 0)));
        Assert.That(
            (ProfileManager.GetResource(ResourceType.Coins), ProfileManager.GetResource(upgrade.Card)),
            Is.EqualTo(isBought ? (extraCoins, extraCards) : (coins, cards)));
        Assert.That(ProfileManager.Profile.PlayerStrength, Is.EqualTo(strength + (isBought ? gain : 0)));

        void Count(bool withCloud) => saveCount++;
    }

    [Test]
    public void ADoubleClickBuysOneLevelAndTheNextClickPaysTheShownPrice()
    {
        SetResources(bow, 100000, 1000);
        UiController.ChangeScreen(UpgradeScreen.PageName);
        game.Stage.Run(0.5);
        Button.Click();
        game.Stage.Run(0.2);
        Button.Click();
        Assert.That(bow.Level, Is.EqualTo(2));

        game.Stage.Run(0.6);                                // the window still shows the first upgrade
        int shownPrice = int.Parse(Button.Object.GetAllInChildren<Label>().Last().Text.Replace(" ", ""));
        int coins = ProfileManager.GetResource(ResourceType.Coins);
        Button.Click();
        Assert.That((bow.Level, coins - ProfileManager.GetResource(ResourceType.Coins)), Is.EqualTo((3, shownPrice)));
    }

    [Test]
    public void AnUpgradeIsKeptIfThePlayerLeavesImmediately()
    {
        SetResources(bow, 100000, 1000);
        UiController.ChangeScreen(UpgradeScreen.PageName);
        game.Stage.Run(0.5);
        Button.Click();
        UiController.BackScreen();
        game.Stage.Run(2);
        int coins = ProfileManager.GetResource(ResourceType.Coins);
        UiController.ChangeScreen(UpgradeScreen.PageName);
        game.Stage.Run(5);
        Assert.That((bow.Level, ProfileManager.GetResource(ResourceType.Coins)), Is.EqualTo((2, coins)));
        Button.Click();
        Assert.That(bow.Level, Is.EqualTo(3));
    }

    [Test]
    public void AMovingItemEndsUpInItsPlaceIfTheWindowIsResized()
    {
        UiController.ChangeScreen(UpgradeScreen.PageName);
        game.Stage.Run(0.5);
        var models = game.Stage.Stage.Find<UpgradeModels>()!;
        models.SwitchModel(UpgradeItemType.Heart);
        models.PlayUpgradeEffect();
        game.Stage.Run(0.1);
        game.Stage.Stage.Screen.Resize(1600, 1200);
        game.Stage.Run(1);

        var heart = (RectTransform)models.Transform.Find("Heart")!;
        var position = heart.AnchoredPosition;
        models.ShowModel(UpgradeItemType.Heart);
        Assert.That(position, Is.EqualTo(heart.AnchoredPosition));
    }

    /// <summary>Sets the player's coins and the number of cards that they own for an upgrade.</summary>
    private static void SetResources(Upgrade upgrade, int coins, int cards)
    {
        ProfileManager.Profile.ResourcesValue[ResourceType.Coins] = coins;
        ProfileManager.Profile.ResourcesValue[upgrade.Card] = cards;
    }
}
