using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Serialization;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;

namespace Kelthorn.Tests;

public class OfferTest
{
    private HeadlessStage stage = null!;

    private static SpendingProfile Spending => ProfileManager.Profile.SpendingProfile;

    private static OfferRuntimeData FirstOffer => Spending.payAbilityCheckOffer!;

    private static OfferRuntimeData BasicOffer => Spending.currentBasicOffer!;

    [SetUp]
    public void Start()
    {
        stage = new();
        new SceneObject(nameof(Localization)).Add<Localization>();
        ProfileManager.ResetProfile();
        ProfileManager.SetResource(ResourceType.Gems, 10_000, ResourceGainSource.CheatPanel);
        foreach (var arrow in new[] { ArrowheadType.Shard, ArrowheadType.Laser }) ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Arrows, 1, arrow);
        OfferManager.GenerateOffers();
    }

    [TearDown]
    public void End() => stage.Dispose();

    [TestCase(true)]
    [TestCase(false)]
    public void OffersFollowEachOtherWithAPause(bool buys)
    {
        Assert.That((FirstOffer.IsForSale, Spending.currentBasicOffer), Is.EqualTo((true, (object?)null)));
        if (buys) FirstOffer.Buy();
        Wait((buys ? 0 : FirstOffer.duration) + FirstOffer.delay - 1);
        Assert.That(Spending.currentBasicOffer, Is.Null);
        Wait(2);

        for (int i = 0; i < 5; i++)
        {
            var offer = BasicOffer;
            Assert.That(offer.IsForSale);
            if (buys) offer.Buy();
            Wait((buys ? 0 : offer.duration) + offer.delay - 1);
            Assert.That((BasicOffer, OfferManager.Offers.Contains(offer)), Is.EqualTo((offer, false)));
            Wait(2);
            Assert.That(BasicOffer, Is.Not.SameAs(offer));
        }
    }

    [Test]
    public void AnEndlessOfferAlwaysHasTheCurrentPrice()
    {
        var offer = Spending.currentSpecialOffers[^1];
        float price = offer.price;
        offer.price += 10;
        OfferManager.GenerateOffers();
        Assert.That(offer.price, Is.EqualTo(price));
    }

    [Test]
    public void RandomOffersAreUsefulAndWorthALittleMoreThanTheirPrice()
    {
        foreach (var metadata in SettingsProvider.GetInGameOfferManagerSettings().BasicOffers)
        {
            for (int i = 0; i < 300; i++)
            {
                var offer = Spending.currentBasicOffer = OfferGenerator.GenerateBasicOfferFromMetadata(metadata);
                string description = $"{metadata.Id}: {string.Join(", ", offer.GetContents().Select(static item => item.RewardId))} for {offer.price}";
                Assert.That(offer.GetWorth() / offer.price, Is.InRange(1.02f, 1.28f), description);
                Assert.That((offer.GetContents().Count, offer.IsForSale), Is.AnyOf((3, true), (4, true)), description);
                Assert.That(offer.GetContents().Select(static item => item.Icon), Is.Unique, description);
                offer.purchaseStatus = i % 2 == 0 ? PurchaseStatus.Purchased : PurchaseStatus.PurchaseInProgress;
            }
        }
    }

    [Test]
    public void AnOfferIsPaidForAndDeliveredOnce()
    {
        int gems = ProfileManager.GetResource(ResourceType.Gems), coins = ProfileManager.GetResource(ResourceType.Coins), price = (int)FirstOffer.price;
        Assert.That((FirstOffer.Buy(), FirstOffer.Buy()), Is.EqualTo((true, false)));
        Assert.That(
            (ProfileManager.GetResource(ResourceType.Gems), ProfileManager.GetResource(ResourceType.Coins), Spending.spentLastPeriod),
            Is.EqualTo((gems - price, coins + 300, price)));
        Assert.That(SettingsProvider.GetHatSettings().GetItem((int)FirstOffer.hatsNew![0]).IsOwned());

        var other = OfferManager.Offers[0];
        ProfileManager.SetResource(ResourceType.Gems, (int)other.price - 1, ResourceGainSource.CheatPanel);
        Assert.That((other.Buy(), other.IsForSale, Spending.pendingPurchasedOffers.Count), Is.EqualTo((false, true, 0)));

        ProfileManager.ResetProfile();
        ProfileManager.SetResource(ResourceType.Gems, 10_000, ResourceGainSource.CheatPanel);
        Assert.That(other.Buy(), Is.False, "the offer belongs to another profile");
    }

    [Test]
    public void OffersWithItemsThatThePlayerOwnsAreHidden()
    {
        ProfileManager.Profile.CustomizationProfile.AddNewCustomization(CustomizeItemType.Hat, (int)FirstOffer.hatsNew![0]);
        ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Bow, new Upgrade(UpgradeItemType.Bow).MaxLevel);
        Assert.That(OfferManager.Offers.Select(static offer => offer.caption), Is.EqualTo(new[] { "lbl_offer_quiver" }));
        Spending.payAbilityCheckOffer = null;
        OfferManager.GenerateOffers();
        Assert.That((FirstOffer.IsForSale, FirstOffer.stickers!.Count), Is.EqualTo((true, 1)), "the alternative first offer");
    }

    /// <summary>The game is closed during a purchase, and the store only reports the result after the restart.</summary>
    [TestCase(true)]
    [TestCase(false)]
    public void APurchaseCanBeCompletedAfterARestart(bool isPaid)
    {
        var store = new ManualStore();
        AnalyticsAggregator.InitInstanceFromEmptyGameObject();
        try
        {
            ShopState.Store = store;
            string product = FirstOffer.productId;
            Assert.That((FirstOffer.Buy(), FirstOffer.State), Is.EqualTo((true, OfferState.PurchaseInProgress)));

            var loaded = ProfileManager.Profile.ToBytes().FromBytes<ProfileData>();
            loaded.NormalizeData();
            ProfileManager.SetProfile(loaded);

            int coins = ProfileManager.GetResource(ResourceType.Coins), settleCount = 0;
            for (int i = 0; i < 2; i++) store.Answer(new(product, isPaid ? () => settleCount++ : null));
            Assert.That((FirstOffer.State, Spending.pendingPurchasedOffers.Count), Is.EqualTo((isPaid ? OfferState.Purchased : OfferState.Alive, 0)));
            Assert.That((ProfileManager.GetResource(ResourceType.Coins) - coins, settleCount), Is.EqualTo(isPaid ? (300, 2) : (0, 0)));

            stage.Frame();
            string log = Path.Combine(stage.Stage.Platform.DataFolder, "analytics.log");
            int reports = File.Exists(log) ? File.ReadLines(log).Count(static line => line.Contains("first_offer_purchase")) : 0;
            Assert.That(reports, Is.EqualTo(isPaid ? 1 : 0));
        }
        finally { ShopState.Store = new GemStore(); }
    }

    [Test]
    public void APurchaseIsCompletedEvenIfAnotherOfferHasReplacedTheOneBeingBought()
    {
        FirstOffer.Buy();
        Wait(FirstOffer.delay + 1);
        var (store, offer) = (new ManualStore(), BasicOffer);
        try
        {
            ShopState.Store = store;
            offer.Buy();
            Wait(offer.duration + offer.delay + 1);
            Assert.That(BasicOffer, Is.Not.SameAs(offer));
            store.Answer(new(offer.productId, static () => { }));
            Assert.That((offer.State, BasicOffer.State), Is.EqualTo((OfferState.Purchased, OfferState.Alive)));
        }
        finally { ShopState.Store = new GemStore(); }
    }

    [Test]
    public void SpendingMoreLeadsToLargerOffersForAWeek()
    {
        FirstOffer.Buy();
        Wait(FirstOffer.delay + 1);
        Assert.That(BasicOffer.price, Is.LessThanOrEqualTo(30));
        Spending.AddSpent(100);
        Assert.That(PriceAfter(days: 1), Is.InRange(40, 60));
        Assert.That(PriceAfter(days: 3), Is.InRange(40, 60));
        Assert.That(PriceAfter(days: 3), Is.InRange(40, 60), "all spending in the past week counts");
        Assert.That(PriceAfter(days: 7), Is.LessThanOrEqualTo(30));

        static float PriceAfter(int days)
        {
            ProfileManager.Profile.TimeProfile.daysPlayed += days;
            Wait(1000);
            return BasicOffer.price;
        }
    }

    [Test]
    public void AnOfferWithAFutureDateStartsNow()
    {
        FirstOffer.created = TimeManager.UtcNow.AddDays(400);
        Assert.That(FirstOffer.TimeLeft.TotalHours, Is.EqualTo(FirstOffer.duration).Within(0.1));
    }

    [Test]
    public void KeysInOldOffersAreReplaced()
    {
        Spending.currentBasicOffer = new()
        {
            metadataId = "Small", mainResource = new() { resType = OfferResourceType.Coins, count = 200 },
            secondaryResources =
            [
                new() { resType = OfferResourceType.Keys, count = 5 },
                new() { resType = OfferResourceType.Dust, count = 10 },
                new() { resType = OfferResourceType.Keys, count = 1 },
            ],
        };
        Spending.pendingPurchasedOffers = [new() { metadataId = "Quiver", mainResource = new() { resType = OfferResourceType.Keys, count = 9 } }];
        ProfileMigrator.ApplyMigration(ProfileManager.Profile, fromVersion: 1);
        var resourceTypes = BasicOffer.secondaryResources.Select(static item => item.resType).Append(BasicOffer.mainResource.resType).ToArray();
        Assert.That(resourceTypes, Is.Unique.And.None.EqualTo(OfferResourceType.Keys));
        Assert.That(BasicOffer.GetWorth(), Is.EqualTo(28).Within(2));
        Assert.That(Spending.pendingPurchasedOffers[0].mainResource.resType, Is.EqualTo(OfferResourceType.Lens));
    }

    private static void Wait(float hours)
    {
        foreach (var offer in Spending.GetCurrentOffers())
        {
            offer.created = offer.created.AddHours(-hours);
            if (offer.purchaseTime != default) offer.purchaseTime = offer.purchaseTime.AddHours(-hours);
        }
        OfferManager.GenerateOffers();
    }

    /// <summary>Store that only reports the result of a purchase when the test calls <see cref="Answer"/>.</summary>
    private sealed class ManualStore : IStore
    {
        public event Action<StoreAnswer>? Answered;

        public ResourceType? Currency => null;

        public bool Sells(IAPShopLot lot) => false;

        public string GetPriceText(float price) => "";

        public bool Buy(string product, float price) => true;

        public void Answer(StoreAnswer answer) => Answered!(answer);
    }
}
