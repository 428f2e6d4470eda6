using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class SeasonPurchaseTest
{
    private StartedGame game = null!;

    private static BattlePassProfile Pass => BattlePassProfile.Profile;

    private static BpSeasonSettings Season => BattlePassManager.CurrentSeasonSettings!;

    private static int Gems { get => ProfileManager.GetResource(ResourceType.Gems); set => ProfileManager.Profile.ResourcesValue[ResourceType.Gems] = value; }

    [SetUp]
    public void Start()
    {
        game = new();
        game.Stage.Run(1.2);
    }

    [TearDown]
    public void End() => game.Dispose();

    [Test]
    public void UpgradingToThePremiumPassCostsOnlyTheDifference()
    {
        Gems = Season.PurchaseGemPrice - 1;
        Buy(Season.PurchaseGemPrice);
        Assert.That((Gems, Pass.IsCurrentSeasonPurchased()), Is.EqualTo((Season.PurchaseGemPrice - 1, false)), "the player doesn't have enough gems");
        UiController.Close(BpPurchasePopup.PageName);
        game.Stage.Run(1);

        Gems = Season.PurchasePremiumGemPrice + 7;
        Buy(Season.PurchaseGemPrice);
        game.Stage.Run(1);
        Assert.That(
            (Gems, Pass.CurrentSeason!.IsBattlePassPurchased, Pass.CurrentSeason.IsPremiumPurchased),
            Is.EqualTo((Season.UpgradePremiumGemPrice + 7, true, false)));

        Buy(Season.UpgradePremiumGemPrice);
        Assert.That((Gems, Pass.CurrentSeason.IsPremiumPurchased, Pass.CurrentSeason.Level), Is.EqualTo((7, true, 1 + Season.SkipLevelsPremium)));

        void Buy(int price)
        {
            if (!UiController.IsPageOpen(BpPurchasePopup.PageName)) BpPurchasePopup.Show();
            game.Stage.RunUntil(static () => UiController.IsPageOpen(BpPurchasePopup.PageName));
            game.Stage.Run(0.5);
            ClickPrice(BpPurchasePopup.PageName, price);
        }
    }

    [TestCase(8, 2)]
    [TestCase(3, 5)]
    public void TokensCanBeBoughtUpToTheLimit(int before, int added)
    {
        int shownCount = 0, price = Season.PriceToken * added / Season.NumberTokensReceive;
        (Gems, Pass.TokensAmount) = (price, before);
        BpTokenPurchasePopup.Show((_, count) => shownCount = count);
        game.Stage.Run(0.5);
        ClickPrice(BpTokenPurchasePopup.PageName, price);
        Assert.That((Gems, Pass.TokensAmount, shownCount, Pass.NumberTokenPurchases), Is.EqualTo((0, before + added, added, 1)));
    }

    [Test]
    public void NothingIsPaidIfTheSeasonHasEnded()
    {
        Gems = 500;
        bool? isSkipped = null;
        BpSkipLevelPopup.Show(40, 20, result => isSkipped = result);
        game.Stage.Run(0.5);
        Pass.SetNewSeason(Season.GetOccurrence(Season.StartDate.AddDays(-300)));
        ClickPrice(BpSkipLevelPopup.PageName, 20);
        Assert.That((Gems, isSkipped), Is.EqualTo((500, false)));
    }

    /// <summary>Clicks the button that shows the given price on a page.</summary>
    private static void ClickPrice(string page, int price) => UiController.GetPanel(page)!.Object.GetAllInChildren<Button>()
        .Single(button => button.Object.GetAllInChildren<Label>().Any(label => label.Text == $"{price}")).Click();
}
