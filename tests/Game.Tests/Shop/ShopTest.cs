/*
 * Checks the shop's rules on a headless stage: prices and delivery, free lots, restocking, chest
 * timing and advert rewards. Start gives a test a fresh profile with plenty of coins, gems and
 * dust and then fills the timed stalls, and End clears what would outlast the test. The tests
 * change the saved shop data through Data or restock with UpdateLots, then read lots, balances and
 * flags back through ShopState and ProfileManager. That state is static, so a test has to arrange
 * whatever it depends on and remove its own event handlers.
 */
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;

namespace Kelthorn.Tests;

public class ShopTest
{
    private HeadlessStage stage = null!;

    private static ShopData Data => ShopState.Data;

    [SetUp]
    public void Start()
    {
        stage = new();
        new SceneObject(nameof(Localization)).Add<Localization>();
        ProfileManager.ResetProfile();
        foreach (var currency in new[] { ResourceType.Coins, ResourceType.Gems, ResourceType.Dust })
            ProfileManager.SetResource(currency, 100_000, ResourceGainSource.CheatPanel);
        // Restock only after the profile has been reset, so that the stalls are filled for the new
        // profile and not for the previous one.
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>()) stall.UpdateLots();
    }

    [TearDown]
    public void End()
    {
        // This flag is static and would otherwise carry over from the free lot test to the tests
        // after it.
        AppState.HasAdverts = false;
        stage.Dispose();
    }

    [Test]
    public void EachLotCostsItsPriceAndDeliversItsContents()
    {
        // SelectMany is lazy: the lots of a stall are fetched only when the loop reaches it, after
        // the purchases from the stalls before it.
        foreach (var (stall, lot) in ShopState.Stalls.SelectMany(static stall => stall.GetLots().Select(lot => (stall, lot))))
        {
            // An empty amount stands for a single item, such as a skin.
            int count = lot.Amount == "" ? 1 : int.Parse(lot.Amount);
            int countBefore = Count(lot);
            int balanceBefore = lot.Payment is { } payment ? ProfileManager.GetResource(payment) : 0;
            Assert.That(lot.Purchase(), Is.Not.Null, lot.Id);
            Assert.That(Count(lot), Is.EqualTo(countBefore + count), lot.Id);
            // LessThan also rejects a cost of zero, which the equality alone would accept. Lots
            // without a payment resource have no balance to compare.
            if (lot.Payment is { } currency)
                Assert.That(ProfileManager.GetResource(currency), Is.EqualTo(balanceBefore - lot.Cost).And.LessThan(balanceBefore), lot.Id);
            // The tuple is evaluated from left to right, so IsActive is read after the first
            // purchase and before the second attempt. Chest stalls and stalls without a timer must
            // keep their lots active instead.
            if (stall is TimedStall and not ChestStall)
                Assert.That((lot.IsActive, lot.Purchase()), Is.EqualTo((false, (object?)null)), $"{lot.Id} can only be bought once");
            else Assert.That(lot.IsActive, lot.Id);
        }

        // Measures what the player has of the lot's first content. A customization counts as 1 or
        // 0, so a lot that sold an already owned item would fail the check for one more. An
        // unknown kind of reward throws, so that a new kind can't go untested.
        static int Count(ShopLot lot) => lot.Contents[0] switch
        {
            ResourceRewardData resource => ProfileManager.GetResource(resource.Item),
            ChestRewardData chest => ChestProfile.GetChestValue(chest.Item),
            CustomizeRewardData item => item.Data.IsOwned() ? 1 : 0,
            var other => throw new InvalidOperationException(other.RewardId),
        };
    }

    [Test]
    public void APlayerWithTooFewGemsKeepsThemAndLearnsHowManyAreMissing()
    {
        var hat = ShopState.Stalls.OfType<GemsStall>().First().GetLots()[0];
        // With one gem less than the price, Missing must be exactly 1. The balance and IsActive
        // are read after the failed purchase and so show that it changed nothing.
        ProfileManager.SetResource(ResourceType.Gems, hat.Cost - 1, ResourceGainSource.CheatPanel);
        Assert.That(
            (hat.Missing, hat.Purchase(), ProfileManager.GetResource(ResourceType.Gems), hat.IsActive),
            Is.EqualTo((1, (object?)null, hat.Cost - 1, true)));
    }

    /// <summary>
    /// Without adverts a free lot can be taken once, with adverts twice. The five clicks below
    /// exceed both limits, so the balance also proves that further clicks give nothing.
    /// </summary>
    [TestCase(false, 1)]
    [TestCase(true, 2)]
    public void FreeLotsWithTheSameContentsAreIndependent(bool hasAdverts, int expectedPurchases)
    {
        AppState.HasAdverts = hasAdverts;
        // Both lots have equal data, so the shop can only tell them apart by their position.
        // Buying the second must leave the first active.
        Data.SavedFreeShopLots = [.. Enumerable.Range(0, 2).Select(static _ => new FreeLotData { Type = "Coins", LotContent = "Coins" })];
        var free = ShopState.FindStall(PriceCurrency.Free)!;
        int amount = int.Parse(free.GetLots()[0].Amount), before = ProfileManager.GetResource(ResourceType.Coins);
        for (int click = 0; click < 5; click++) free.GetLots()[1].Purchase();
        Assert.That(ProfileManager.GetResource(ResourceType.Coins), Is.EqualTo(before + expectedPurchases * amount).And.GreaterThan(before));
        Assert.That((free.GetLots()[0].IsActive, free.GetLots()[1].IsActive, ShopState.HasFreeLot), Is.EqualTo((true, false, true)));
    }

    [Test]
    public void ReplacedLotsCanNoLongerBeBought()
    {
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>().Where(static stall => stall is not ChestStall))
        {
            var before = stall.GetLots();
            stall.UpdateLots();
            // Compare the items rather than the lots, because the same item may be on sale again in a new lot.
            var now = stall.GetLots().Select(static lot => lot.LotContent).ToHashSet();
            // The purchases run while the constraint walks through the lazy sequence, which is
            // after the restock. Each old lot whose item is gone must then return null.
            Assert.That(before.Where(lot => !now.Contains(lot.LotContent)).Select(static lot => lot.Purchase()), Is.All.Null, stall.Section.SectionName);
        }
    }

    [Test]
    public void ItemsThatThePlayerGetsElsewhereAreNoLongerSold()
    {
        var stall = ShopState.Stalls.OfType<DustStall>().First();
        List<(int, bool)> changes = [];
        // The handler is a local function, so the same method can be removed again below. It notes
        // whether the lot was active at the moment of the event.
        stall.LotChanged += OnLotChanged;
        var skin = Data.ShownDustShopSkins[1];
        // The skin is added straight to the profile, without a purchase. The stall must notice
        // this itself and report just the lot at index 1, as inactive.
        ProfileManager.Profile.CustomizationProfile.AddNewCustomization(skin.SkinType, skin.SkinNum);
        stall.LotChanged -= OnLotChanged;
        Assert.That(changes, Is.EqualTo(new[] { (1, false) }));

        void OnLotChanged(int index, ShopLot lot) => changes.Add((index, lot.IsActive));
    }

    [Test]
    public void ASalePeriodWithAFutureDateStartsNow()
    {
        var stall = (TimedStall)ShopState.FindStall(PriceCurrency.Free)!;
        Data.FreeSectionLastReset = TimeManager.UtcNow.AddDays(400);
        // Reading IsResetDue has a side effect that the next line relies on: it moves a future
        // date back to the present. Don't swap the two checks.
        Assert.That(stall.IsResetDue, Is.False);
        Assert.That(Data.FreeSectionLastReset, Is.LessThanOrEqualTo(TimeManager.UtcNow));
    }

    [Test]
    public void ItemsAreSoldAgainOnceAllOthersHaveHadTheirTurn()
    {
        // The player owns all epic items except for three hats. Two of these hats have already been on sale.
        foreach (var kind in new[]
            { CustomizeItemType.Bow, CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Sticker })
            foreach (var item in CustomizationItemSettings.Of(kind).GetItems(RarityType.Epic)) item.BaseState!.Unlocked = true;
        var hats = SettingsProvider.GetHatSettings().GetItems(RarityType.Epic).Where(static hat => hat.LockedCode == "").Take(3).ToList();
        // All three hats become available again, and the comparison marks the first two as already
        // shown, which leaves hats[2] as the only one still waiting for its turn.
        foreach (var hat in hats) (hat.BaseState!.Unlocked, hat.BaseState.WasShownInPreviousGemsShops) = (false, hat != hats[2]);
        Data.ShownDustShopSkins.Clear();
        var stall = ShopState.Stalls.OfType<GemsStall>().First();

        Assert.That(DrawEpic(), Is.EqualTo(hats[2].BaseType));
        // Once hats[2] has been shown, a new round starts. The next three draws must yield each
        // hat once, in any order, so hats[2] may come up again at once.
        Assert.That(new[] { DrawEpic(), DrawEpic(), DrawEpic() }, Is.EquivalentTo(hats.Select(static hat => hat.BaseType)));

        // Restocks the stall and returns the number of its epic skin. Single throws unless exactly
        // one epic skin is on sale.
        int DrawEpic()
        {
            stall.UpdateLots();
            return Data.ShownGemsShopSkins.Single(static skin => skin.GetData().Rarity == RarityType.Epic).SkinNum;
        }
    }

    [Test]
    public void AnEmptySectionDoesNotCountAsNew()
    {
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>()) ShopState.MarkSectionSeen(stall.Section.SectionName);
        var gems = ShopState.Stalls.OfType<GemsStall>().First();
        // Restocking makes the gems section new again after all timed sections were marked as
        // seen. Clearing its skins must then end that state without another call to
        // MarkSectionSeen.
        gems.UpdateLots();
        Assert.That(ShopState.HasUnseenDynamicSection);
        Data.ShownGemsShopSkins.Clear();
        Assert.That(ShopState.HasUnseenDynamicSection, Is.False);
    }

    [Test]
    public void ReplacingTheLotsRaisesASingleEvent()
    {
        int eventCount = 0;
        ProfileManager.CustomizationChanged += OnCustomizationChanged;
        // A restock replaces several lots but must notify listeners once, not once for each lot.
        ShopState.Stalls.OfType<GemsStall>().First().UpdateLots();
        ProfileManager.CustomizationChanged -= OnCustomizationChanged;
        Assert.That(eventCount, Is.EqualTo(1));

        void OnCustomizationChanged() => eventCount++;
    }

    /// <summary>
    /// The base amount is 15 and the second arena uses the second multiplier. Gems give 15 * 1.5 =
    /// 22.5, which becomes 22, Ember 15 * 3 = 45, the gift 15 * 1 and the chest 15 * 2 = 30. A gift
    /// takes precedence over a chest, and a chest over the resource. The free reward is 15 * 4 = 60
    /// and is named after the resource in all cases.
    /// </summary>
    [TestCase(ResourceType.Gems, "", "", "Gems", 22)]
    [TestCase(ResourceType.Ember, "", "", "Ember", 45)]
    [TestCase(ResourceType.Gems, "Gift1", "Chest1", "Gift1", 15)]
    [TestCase(ResourceType.Gems, "", "Chest1", "Chest1", 30)]
    public void RewardsForAdvertsGrowWithTheArena(ResourceType resource, string gift, string chest, string name, int amount)
    {
        ProfileManager.OpenArena(2);
        var settings = SettingsProvider.GetRewardAdsPopupSettings() with
        {
            RewardList = [new(resource, gift, chest, 15)], FreeReward = new(resource, gift, chest, 15),
            GemsMultiplier = [1, 1.5f], ResourceMultiplier = [1, 3], GiftMultiplier = [1, 1], ChestMultiplier = [1, 2], FreeRewardMultiplier = [1, 4],
        };
        Assert.That((settings.GetAdReward(0), settings.GetFreeReward()), Is.EqualTo(((name, amount), ($"{resource}", 60))));
    }

    [Test]
    public void TheTimeUntilAChestIsSoldAgainIsKnown()
    {
        Data.ChestSectionsStack = new([[ChestType.Chest1, ChestType.Chest2], [ChestType.Chest3, ChestType.Chest2], [ChestType.Chest1, ChestType.Chest2]]);
        // With 19 hours gone, 5 hours of the 24 remain. Chest4 is in none of the three pairs and
        // so has to wait two more days, 5 + 48 = 53 hours, while the tutorial chest gives 0.
        // Rounding hides the moments that pass during the test.
        Data.ChestSectionLastReset = TimeManager.UtcNow.AddHours(-19);
        var hours = new[] { ChestType.Chest1, ChestType.Chest3, ChestType.Chest4, ChestType.Chest_tutor }
            .Select(static chest => Math.Round(ShopState.GetChestSectionTimeLeft(chest).TotalHours));
        Assert.That(hours, Is.EqualTo(new[] { 5, 5, 5 + 2 * 24, 0 }));
    }

    [Test]
    public void OnlyCardsThatThePlayerCanUseAreSold()
    {
        // Sixty restocks gather a wide range of cards. They only run when the assertion below
        // enumerates the sequence, so the lots compared after it come from the last restock.
        var soldCards = Enumerable.Range(0, 60).SelectMany(_ =>
        {
            ShopState.Stalls.OfType<CardStall>().First().UpdateLots();
            return Data.SavedResourceShopLots.Select(static lot => lot.Resource);
        });
        // A card may be sold if its upgrade exists, has been obtained and has a next level. A card
        // without an upgrade fails the pattern too and is reported.
        Assert.That(soldCards.Distinct().Where(static card => Upgrade.Find(card) is not { Level: > 0, NextLevel: not null }), Is.Empty);
        var lots = ShopState.Stalls.OfType<CardStall>().First().GetLots().Zip(Data.SavedResourceShopLots);
        // Comparing the two conditions with != catches both errors: a common card that costs gems
        // and an epic one that doesn't. Zip relies on the lots being in the order of their saved
        // data.
        Assert.That(
            lots.Where(static lot => (lot.First.Payment == ResourceType.Gems) != (lot.Second.Rarity >= RarityType.Epic)), Is.Empty,
            "only epic and rarer cards cost gems");
    }
}
