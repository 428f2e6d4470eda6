using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class OfferPopupTest
{
    private StartedGame game = null!;

    private static bool IsOpen => OverlayPopupController.I.GetPopup(OverlayPopupType.OfferAggregator) is OfferAggregatorOverlayPopup { IsShown: true };

    [SetUp]
    public void Start()
    {
        game = new();
        ProfileManager.SetResource(ResourceType.Gems, 500, ResourceGainSource.CheatPanel);
    }

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void ThePopupOpensOnceByItselfWithAnUnseenOffer()
    {
        OfferManager.Offers[0].isSeen = true;
        (OfferManager.Instance.AutoShowPending, ProfileManager.Profile.IsStartResourcesReceived) = (true, true);
        game.Stage.Press(KeyCode.Up);
        ReopenHomePage();
        Assert.That(
            PaperControls.IsGold(EventSystem.Current.Selected!.Get<Button>()!), Is.False,
            "a player who is still pressing keys must not buy anything by accident");
        Assert.That(
            (IsOpen, OfferManager.Offers[0].isSeen, OfferManager.Offers[1].isSeen, OfferManager.Offers[2].isSeen),
            Is.EqualTo((true, true, true, false)));
        StandardOverlayPopup.HideStandardPopup();
        ReopenHomePage();
        Assert.That(IsOpen, Is.False);
    }

    [Test]
    public void AllOffersCanBeBoughtWithKeysAndThenTheirButtonDisappears()
    {
        var offerButton = game.Stage.Stage.Find<OfferButton>()!;
        int count = OfferManager.Offers.Count;
        int gems = ProfileManager.GetResource(ResourceType.Gems);
        int prices = (int)OfferManager.Offers.Sum(static offer => offer.price);
        game.Stage.Press(KeyCode.Up);

        for (int i = 0; i < count; i++)
        {
            Assert.That(offerButton.Object.IsActive);
            offerButton.Object.Get<Button>()!.Click();
            game.Stage.Run(1);
            Assert.That(PaperControls.IsGold(EventSystem.Current.Selected!.Get<Button>()!));
            game.Stage.Press(KeyCode.Enter);
            Assert.That(game.Stage.RunUntil(static () => UiController.IsPageOpen(ReceiveRewardPopup.PageName)), "the purchased rewards are shown");
            game.Stage.Run(3);
            UiController.Close(ReceiveRewardPopup.PageName);
            game.Stage.Run(1);
        }

        Assert.That((count, ProfileManager.GetResource(ResourceType.Gems), offerButton.Object.IsActive), Is.EqualTo((3, gems - prices, false)));
    }

    [Test]
    public void PlayersWhoCloseThePopupRightAfterBuyingStillSeeTheRewards()
    {
        game.Stage.Press(KeyCode.Up);
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        game.Stage.Run(1);
        game.Stage.Press(KeyCode.Enter);
        game.Stage.Press(KeyCode.Escape);
        game.Stage.Run(0.5f);
        Assert.That((IsOpen, UiController.IsPageOpen(ReceiveRewardPopup.PageName)), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheRewardsOfTwoPurchasesAppearTogetherHoweverThePopupCloses()
    {
        int rewardCount = OfferManager.Offers.Take(2).Sum(static offer => offer.GetContents().Count);
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        game.Stage.Run(1);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.OfferAggregator)!.Object;
        var buyButton = popup.GetAllInChildren<Button>().Single(PaperControls.IsGold);
        buyButton.Click();
        popup.GetAllInChildren<OfferCard>().Select(static card => card.Object.Get<Button>()).OfType<Button>().Single().Click();
        game.Stage.Run(0.4);
        buyButton.Click();
        StandardOverlayPopup.HideStandardPopup();
        Assert.That(game.Stage.Stage.FindAll<RewardCard>().Count(), Is.EqualTo(rewardCount));
    }

    [Test]
    public void AnOfferThatEndsDuringTheGameStaysVisibleUntilTheNextStart()
    {
        var offer = OfferManager.Offers[0];
        int gems = ProfileManager.GetResource(ResourceType.Gems);
        game.Stage.Press(KeyCode.Up);
        OfferManager.ShowPopup(offer);
        game.Stage.Run(1);
        offer.created = TimeManager.UtcNow.AddHours(-offer.duration);
        game.Stage.Press(KeyCode.Enter, 1);
        Assert.That((IsOpen, ProfileManager.GetResource(ResourceType.Gems)), Is.EqualTo((true, gems)), "the buy button may still be enabled at that moment");

        StandardOverlayPopup.HideStandardPopup();
        ReopenHomePage();
        Assert.That(OfferManager.Offers, Does.Contain(offer));
        offer.created -= TimeManager.TimeSinceLaunch;
        Assert.That(OfferManager.Offers, Does.Not.Contain(offer), "it ended before the game started");
    }

    [Test]
    public void TheOffersBesideTheCardFadeWithIt()
    {
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        game.Stage.Run(1);
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.OfferAggregator)!.Object;
        var besideCard = popup.GetAllInChildren<OfferCard>().Single(static card => card.Object.Get<Button>() is not null).Object.GetInParents<CanvasGroup>()!;
        Assert.That(besideCard.Alpha, Is.EqualTo(1));
        StandardOverlayPopup.HideStandardPopup();
        game.Stage.Run(0.1);
        Assert.That(besideCard.Alpha, Is.InRange(0.1f, 0.9f));
    }

    [TestCase(true, TestName = "A popup that waits while the menus reload has its gem counter")]
    [TestCase(false, TestName = "A popup that is open while the menus reload has its gem counter")]
    public void APopupHasItsGemCounterAfterTheMenusReload(bool isWaiting)
    {
        if (isWaiting) OverlayPopupController.I.ShowPopup(OverlayPopupType.Feedback);
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        SceneLoader.ReloadStart();
        game.Stage.Run(3);
        Assert.That(IsOpen);
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems), Is.Not.Null);
    }

    /// <summary>The popup for missing gems has a gem counter, whose plus button also leads to the shop.</summary>
    [Test]
    public void AnInterruptedPurchaseDoesNotFollowThePlayerIntoTheShop()
    {
        ProfileManager.SetResource(ResourceType.Coins, 100_000, ResourceGainSource.CheatPanel);
        ProfileManager.SetResource(ResourceType.Gems, (int)OfferManager.Offers[0].price - 1, ResourceGainSource.CheatPanel);
        game.Stage.Press(KeyCode.Up);
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        game.Stage.Run(1);
        game.Stage.Press(KeyCode.Enter, 1);
        Assert.That(UiController.IsPageOpen(NotEnoughResPopup.PageName));
        ShopScreen.GoTo(ResourceType.Gems);
        game.Stage.Run(2);
        Assert.That((UiController.IsPageShown(ShopScreen.PageName), IsOpen), Is.EqualTo((true, false)));
    }

    [Test]
    public void APopupWaitsForTheMenusIfThePreviousOneClosesBetweenTwoScenes()
    {
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error, "");
        OfferManager.ShowPopup(OfferManager.Offers[0]);
        SceneLoader.ReloadStart();
        Assert.That(game.Stage.RunUntil(() => game.Scene == nameof(SceneId.SceneLoader)));
        OverlayPopupController.I.HideCurrentPopup();
        Assert.That(game.Stage.RunUntil(static () => IsOpen));
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems), Is.Not.Null);
    }

    private void ReopenHomePage()
    {
        UiController.ChangeScreen(ShopScreen.PageName);
        game.Stage.Run(1);
        UiController.ChangeScreen(BottomMainUI.PageName);
        game.Stage.Run(2);
    }
}
