using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class ShopScreenTest
{
    private StartedGame game = null!;

    private static ShopLot HatLot => ShopState.Stalls.OfType<GemsStall>().First().GetLots()[0];

    [SetUp]
    public void Start()
    {
        game = new();
        // Put a single cheap hat into the gem section, which otherwise has random items.
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>()) stall.UpdateLots();
        var hat = SettingsProvider.GetHatSettings().GetItems(RarityType.Rare).First(static hat => !hat.IsOwned());
        ShopState.Data.ShownDustShopSkins.RemoveAll(skin => skin.SkinNum == hat.BaseType);
        ShopState.Data.ShownGemsShopSkins = [new(CustomizeItemType.Hat, hat.BaseType)];
        ShopScreen.GoTo(PriceCurrency.Any);
        game.Stage.Run(2);
    }

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void MissingGemsCanBeBoughtDuringAPurchase()
    {
        SetCoinsAndGems(coins: 100_000, gems: HatLot.Cost - 5);
        GetLotButton(HatLot).Click();
        ClickGoldButton();
        Assert.That(UiController.IsPageOpen(NotEnoughResPopup.PageName));
        ClickGoldButton();
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.False, "the player has to confirm before any gems are bought");
        ClickGoldButton();
        Assert.That(ProfileManager.GetResource(ResourceType.Gems), Is.GreaterThanOrEqualTo(HatLot.Cost));
        Assert.That(
            game.Stage.RunUntil(static () => !UiController.IsPageOpen(NotEnoughResPopup.PageName) && !OverlayPopupController.I.HasNoActivePopup()),
            "the popup for the hat opens again");
        ClickGoldButton();
        Assert.That((HatLot.IsActive, HatLot.Contents[0].GetDuplicateReward() is not null), Is.EqualTo((false, true)));
    }

    [Test]
    public void APlayerWithoutCoinsAndGemsIsNotOfferedEither()
    {
        SetCoinsAndGems(coins: 10, gems: 0);
        GetLotButton(HatLot).Click();
        ClickGoldButton();
        Assert.That((UiController.IsPageOpen(NotEnoughResPopup.PageName), OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((false, true)));
        Assert.That(game.Stage.Stage.FindAll<Label>().Any(static label => label.Object.IsActive && label.Text.Contains("Not enough gems")));
        NotEnoughResPopup.Show(ResourceType.Coins, 100);
        Assert.That(UiController.IsPageOpen(NotEnoughResPopup.PageName), Is.False, "coins would cost gems, which in turn cost coins");
    }

    [TestCase(PriceCurrency.Gems, 150, 1000)]
    [TestCase(PriceCurrency.Coins, 100_000, 0)]
    public void APlayerWhoBuysGemsIsNotOfferedCoinsForThemNorTheOtherWayRound(PriceCurrency section, int coins, int gems)
    {
        SetCoinsAndGems(coins, gems);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, ShopState.FindStall(section)!.GetLots()[0]);
        ClickGoldButton();
        Assert.That((UiController.IsPageOpen(NotEnoughResPopup.PageName), OverlayPopupController.I.HasNoActivePopup()), Is.EqualTo((false, true)));
    }

    [Test]
    public void PlayersLearnThatTheyHaveTooFewCoinsOnPagesWithoutCounters()
    {
        UiController.ChangeScreen(BattlePassScreen.PageName);
        SetCoinsAndGems(coins: 3000, gems: 0);
        NotEnoughResPopup.Show(ResourceType.Gems, 5);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, ShopState.FindStall(PriceCurrency.Gems)!.GetLots()[^1]);
        ClickGoldButton();
        Assert.That(game.Stage.Stage.FindAll<Label>().Any(static label => label.Object.IsActive && label.Text.Contains("Not enough coins")));
    }

    [Test]
    public void TheCounterChangesIfThePlayerCannotAffordWhatThePopupSells()
    {
        SetCoinsAndGems(coins: 3000, gems: 145);
        NotEnoughResPopup.Show(ResourceType.Coins, 1);
        NotEnoughResPopup.Show(ResourceType.Gems, 5);
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Coins), Is.Null);
        Assert.That(ExtraLayerUI.I.FindShown(ResourceType.Gems), Is.Not.Null);
    }

    [Test]
    public void ClosingThePopupAlsoEndsTheAnimationOfAPurchase()
    {
        SetCoinsAndGems(coins: 100_000, gems: 100_000);
        var cards = ShopState.Stalls.OfType<CardStall>().First().GetLots();
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.PurchaseConfirm)!;
        OverlayPopupController.I.ShowPopup(popup.Type, cards[0]);
        game.Stage.Run(1);
        popup.Object.GetAllInChildren<Button>().Single(PaperControls.IsGold).Click();
        StandardOverlayPopup.HideStandardPopup();
        OverlayPopupController.I.ShowPopup(popup.Type, cards[1]);
        game.Stage.Run(1);
        Assert.That(popup.Object.GetAllInChildren<PaperBar>().Single().Text, Is.EqualTo($"0 / {cards[1].Progress!.Value.Needed}"));
    }

    [Test]
    public void BoughtCoinsFlyOutOfTheirCard()
    {
        SetCoinsAndGems(coins: 0, gems: 100_000);
        ShopScreen.FocusSection(PriceCurrency.Coins);
        game.Stage.Run(1);
        var card = game.Stage.Stage.FindAll<ShopLotUI>().Last(static card => card.Lot is { LotContent: nameof(ResourceType.Coins), Payment: not null });
        card.Button.Click();
        ClickGoldButton();
        Assert.That(game.Stage.RunUntil(static () => UIPooldObjects.I.IsBusy));
        var coin = game.Stage.Stage.FindAll<UIImagePooled>().First();
        Assert.That(card.Object.Rect.Rect.Contains(Canvas.ToLocal(card.Object.Rect, Canvas.ToPixels(coin.Transform.Position))));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void APopupInterruptedByAnErrorOnlyReturnsIfNothingWasBought(bool isBought)
    {
        SetCoinsAndGems(coins: 0, gems: 100_000);
        OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, ShopState.FindStall(PriceCurrency.Coins)!.GetLots()[0]);
        if (isBought) ClickGoldButton();
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Error);
        OverlayPopupController.I.HideCurrentPopup();
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.EqualTo(isBought));
    }

    /// <summary>
    /// The hint appears at the popup's gem counter, so the popup must stay open. The battle pass page behind it has no gem counter.
    /// </summary>
    [Test]
    public void AHintAppearsIfThePlayerCannotAffordToReplaceAQuest()
    {
        SetCoinsAndGems(coins: 10, gems: 0);
        UiController.Open(BattlePassScreen.PageName);
        game.Stage.Run(2);
        var quest = QuestManager.GetSlots(QuestSectionType.Daily)[0].questStorageData!.Type;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ReplaceTask, QuestSectionType.Daily, quest);
        game.Stage.Run(1);
        var popup = game.Stage.Stage.FindAll<ReplaceTaskOverlayPopup>().Single();
        string price = NumberFormatHelper.Format(ProfileManager.Profile.QuestsProfile.CurQuestReplaceCost);
        var payButton = popup.Object.GetAllInChildren<Button>().Single(button => button.Object.GetAllInChildren<Label>().Any(label => label.Text == price));
        game.Stage.Click(payButton.Rect, 0.5);
        Assert.That(OverlayPopupController.I.HasNoActivePopup(), Is.False);
        Assert.That(game.Stage.Stage.FindAll<Label>().Any(static label => label.Object.IsActive && label.Text.Contains("Not enough gems")));
    }

    /// <summary>Many popups select the button that costs something first, so the second press would reach it.</summary>
    [Test]
    public void PressingTheButtonThatOpensAPopupTwiceBuysNothing([Values(0.02, 0.5)] double openingSeconds)
    {
        SetCoinsAndGems(coins: 0, gems: 100_000);
        UiController.Open(BattlePassScreen.PageName);
        game.Stage.Run(2);
        Press(KeyCode.Up);
        var quest = QuestManager.GetSlots(QuestSectionType.Daily)[0].questStorageData!.Type;
        BattlePassProfile.Profile.TokensAmount = 0;

        Action[] openers =
        [
            static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseChestConfirm, ShopState.GetCurrentChestSectionChests()[0]),
            static () => OverlayPopupController.I.ShowPopup(OverlayPopupType.PurchaseConfirm, HatLot),
            static () => OfferManager.ShowPopup(OfferManager.Offers[0]),
            () => OverlayPopupController.I.ShowPopup(OverlayPopupType.ReplaceTask, QuestSectionType.Daily, quest),
            BpPurchasePopup.Show,
            static () => BpTokenPurchasePopup.Show(),
            static () => BpSkipLevelPopup.Show(40, 20, static _ => { }),
        ];
        List<int> spent = [];
        foreach (var open in openers)
        {
            int gems = ProfileManager.GetResource(ResourceType.Gems);
            open();
            game.Stage.Frame(openingSeconds, new InputEvent.Key(KeyCode.Enter, true));
            game.Stage.Run(1, new InputEvent.Key(KeyCode.Enter, false));
            spent.Add(gems - ProfileManager.GetResource(ResourceType.Gems));
            Press(KeyCode.Escape);
            game.Stage.Run(1);
        }
        Assert.That(spent, Is.All.Zero);
    }

    [Test]
    public void ScrollingHighlightsTheTabOfEachSectionInTurn()
    {
        var lane = game.Stage.Stage.FindAll<ScrollView>().First(static list => list.Object.Name == "Lane");
        float end = lane.Content.Width - lane.Viewport.Width;
        Assert.That(end, Is.GreaterThan(1000));

        List<string> highlightedTabs = [];
        for (float scrollPosition = 0; scrollPosition <= end; scrollPosition += 40)
        {
            lane.Content.AnchoredPosition = new(-scrollPosition, 0);
            game.Stage.Frames(1);
            if (highlightedTabs.LastOrDefault() != GetHighlightedTab()) highlightedTabs.Add(GetHighlightedTab());
        }
        Assert.That(highlightedTabs, Is.EqualTo(ShopState.Stalls.Where(static stall => stall.HasAnyLots).Select(static stall => stall.Section.SectionName)));
        Assert.That(ShopState.HasUnseenDynamicSection, Is.False);

        ShopScreen.FocusSection(PriceCurrency.Coins);
        game.Stage.Run(2);
        Assert.That(GetHighlightedTab(), Is.EqualTo("lbl_section_coins"));
        var middle = game.Stage.Stage.Screen.Size / 2;
        game.Stage.Run(1, new InputEvent.PointerMoved(middle), new InputEvent.Wheel(new(0, 5)));
        Assert.That(GetHighlightedTab(), Is.Not.EqualTo("lbl_section_coins"), "the player has scrolled on");
    }

    [TestCase(PriceCurrency.Any, true)]
    [TestCase(PriceCurrency.Free, true)]
    [TestCase(null, false)]
    public void OnlyItemsThatThePlayerHasNotSeenAreNew(PriceCurrency? section, bool isSeen)
    {
        if (section is { } shown) ShopScreen.FocusSection(shown);
        else UiController.ChangeScreen(BottomMainUI.PageName);
        game.Stage.Run(1);
        var stall = (TimedStall)ShopState.FindStall(PriceCurrency.Free)!;
        stall.UpdateLots();
        Assert.That(ShopState.IsSectionSeen(stall.Section.SectionName), Is.EqualTo(isSeen));
    }

    [Test]
    public void TheRequestedSectionIsHighlightedOnTheFirstVisit()
    {
        game.Dispose();
        game = new();
        ShopScreen.GoTo(PriceCurrency.Coins);
        game.Stage.Run(2);
        Assert.That(GetHighlightedTab(), Is.EqualTo("lbl_section_coins"));
        foreach (int width in new[] { 2560, 1440 })
        {
            game.Stage.Stage.Screen.Resize(width, 1080);
            game.Stage.Run(1);
            Assert.That(GetHighlightedTab(), Is.EqualTo("lbl_section_coins"), "also in a window with another aspect ratio");
        }
    }

    [Test]
    public void TheScrollPositionIsRestoredAfterLookingAtAChest()
    {
        ShopScreen.FocusSection(PriceCurrency.Coins);
        game.Stage.Run(1);
        var lane = game.Stage.Stage.FindAll<ScrollView>().First(static list => list.Object.Name == "Lane").Content;
        var before = lane.AnchoredPosition;
        ChestsScreen.Open(ChestType.Chest1);
        game.Stage.Run(1);
        UiController.BackScreen();
        game.Stage.Run(1);
        Assert.That((lane.Object.IsActive, lane.AnchoredPosition), Is.EqualTo((true, before)));
    }

    [Test]
    public void KeysReachAllSections()
    {
        Press(KeyCode.Down);
        HashSet<object> seen = [];
        for (int i = 0; i < 30 && seen.Add(EventSystem.Current.Selected!); i++) Press(KeyCode.Right);
        var last = EventSystem.Current.Selected!.GetInParents<ShopSectionGridUI>();
        Assert.That(last?.Stall.Section.SectionType, Is.EqualTo(PriceCurrency.Gems));
    }

    [Test]
    public void KeysStartInTheSectionThatThePlayerHasChosen()
    {
        ShopScreen.FocusSection(PriceCurrency.Coins);
        game.Stage.Run(1);
        Press(KeyCode.Right);
        Assert.That(EventSystem.Current.Selected!.GetInParents<ShopSectionGridUI>()?.Stall.Section.SectionType, Is.EqualTo(PriceCurrency.Coins));
    }

    private static void SetCoinsAndGems(int coins, int gems)
    {
        ProfileManager.SetResource(ResourceType.Coins, coins, ResourceGainSource.CheatPanel);
        ProfileManager.SetResource(ResourceType.Gems, gems, ResourceGainSource.CheatPanel);
    }

    private Button GetLotButton(ShopLot lot) => game.Stage.Stage.FindAll<ShopLotUI>().First(card => card.Lot?.LotContent == lot.LotContent).Button;

    private string GetHighlightedTab() => game.Stage.Stage.FindAll<SectionButton>().Single(static tab => tab.IsLit).Object.Name;

    /// <summary>Clicks the topmost gold button, which leads to the next step of a purchase.</summary>
    private void ClickGoldButton()
    {
        game.Stage.Run(1);
        var button = game.Stage.Stage.FindAll<Button>().Last(static button =>
            button.Object.IsActive
            && (PaperControls.IsGold(button) || button.Object.Get<ShopLotUI>() is { IsGold: true })
            && IsOnTop(button));
        game.Stage.Click(button.Rect, 0.5);
    }

    private static bool IsOnTop(Button button) =>
        EventSystem.Current.FindFirst(Canvas.CenterOf(button.Rect)) is { } hit && hit.Object.Transform.IsWithin(button.Rect);

    private void Press(KeyCode key) => game.Stage.Press(key, 0.5);
}
