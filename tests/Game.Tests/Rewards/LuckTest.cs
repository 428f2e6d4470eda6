/*
 * Tests the random side of chests and gifts: their contents, displayed chances, pity timers,
 * milestones and replacement rewards. The tests share one started game, so the seed and the
 * profile are set again before each test and no test inherits owned items or counters from
 * another. Most tests read real settings, draw many times and check rules that must hold for every
 * draw. Where the configured values would hide a rule, a copy of the gift settings is changed with
 * a `with` expression, which leaves the settings of the provider as they are.
 */
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tests;

public class LuckTest
{
    private StartedGame game = null!;

    [OneTimeSetUp]
    public void Start() => game = new();

    [OneTimeTearDown]
    public void End() => game.Dispose();

    [SetUp]
    public void ResetRandomAndProfile()
    {
        // With a fixed seed, a failing draw can be repeated. Tests that need a certain state set
        // it on the empty profile themselves.
        Rnd.Seed(5);
        ProfileManager.SetProfile(new());
    }

    private static ProfileData Profile => ProfileManager.Profile;

    [Test]
    public void AChestContainsWhatItPromises()
    {
        var chest = SettingsProvider.GetChestSettings(ChestType.Chest4)!;
        // One draw could meet the promises by luck, so the chest is drawn 50 times from the same
        // profile.
        for (int i = 0; i < 50; i++)
        {
            var cards = chest.GetReward();
            var items = cards.Where(static card => card.Item is not DustItemData).ToArray();
            Assert.That(cards, Has.Length.EqualTo(chest.DisplayedCardNumber));
            // Items are compared by kind and base type together, because the same base type number
            // may occur in two kinds. Dust is left out here and must appear on exactly one card.
            Assert.That(items.Select(static card => (card.Item.CustomizationItemType, card.Item.BaseType)), Is.Unique);
            Assert.That(items.Select(static card => card.Item.Rarity), Has.Some.EqualTo(RarityType.Epic));
            Assert.That(cards.Count(static card => card.Item is DustItemData), Is.EqualTo(1));
        }
    }

    [Test]
    public void NoChestLooksRarerThanItsContents()
    {
        // The rarity that the picture of a chest suggests must have a chance above zero, or
        // players would expect something they can't draw.
        foreach (var chest in SettingsProvider.GetChestMainSettings().ChestsInGame)
            Assert.That(chest.GetChances()[(RarityType)GamePictures.RarityOf(chest.Type)].Item, Is.GreaterThan(0), $"{chest.Type}");
    }

    [Test]
    public void ProtectedItemsAreOnlyRepeatedOnceAllAreOwned()
    {
        var chest = SettingsProvider.GetChestSettings(ChestType.Chest4)!;
        var epicItems = chest.RewardItems.Where(static item => item.RarityType == RarityType.Epic).ToArray();
        // All epic items but the first become owned. As long as one is missing, protection must
        // steer the next epic card to it, which makes the outcome of a random draw predictable.
        foreach (var item in epicItems[1..]) Profile.CustomizationProfile.AddNewCustomization(item.CustomizeType, item.ItemType);
        Assert.That(chest.IsDoubleProtected(epicItems[0]));
        var firstEpicCard = chest.GetReward().First(static card => card.Item.Rarity == RarityType.Epic && card.Item is not DustItemData);
        Assert.That((firstEpicCard.Item.BaseType, firstEpicCard.IsDuplicate), Is.EqualTo((epicItems[0].ItemType, false)));

        // Now no epic item is left to protect, so protection ends and the epic cards that aren't
        // dust can only be duplicates.
        Profile.CustomizationProfile.AddNewCustomization(epicItems[0].CustomizeType, epicItems[0].ItemType);
        Assert.That(!chest.IsDoubleProtected(epicItems[0]));
        Assert.That(
            chest.GetReward().Where(static card => card.Item.Rarity == RarityType.Epic && card.Item is not DustItemData),
            Has.All.Property("IsDuplicate").True);
    }

    [Test]
    public void BadLuckRaisesTheDisplayedChance()
    {
        var chest = SettingsProvider.GetChestSettings(ChestType.Chest3)!;
        var timer = Profile.PityTimersData[(int)PityType.Customize];
        timer.Counter[(int)RarityType.Legendary] = 0;
        double initialChance = chest.GetChances()[RarityType.Legendary].Item;
        // The displayed value is the chance of at least one legendary item in four draws of 1.5%
        // each: 1 - 0.985^4, or about 5.9%. Adding up the single chances would give 6%, which the
        // tolerance rejects.
        Assert.That(initialChance, Is.EqualTo(1 - Math.Pow(1 - 0.015, 4)).Within(1e-6));

        // A counter that has reached its target raises the chance of one draw to 21.5%, while the
        // other three keep 1.5%. The result is 1 - 0.785 * 0.985^3, or about 25%.
        timer.Target[(int)RarityType.Legendary] = timer.Counter[(int)RarityType.Legendary] = 14;
        Assert.That(chest.GetChances()[RarityType.Legendary].Item, Is.EqualTo(1 - (1 - 0.215) * Math.Pow(1 - 0.015, 3)).Within(1e-6));
        Assert.That(chest.GetChances()[RarityType.Rare].Item, Is.EqualTo(1), "the chest always contains a rare item");
    }

    [TestCase(0, 1)]
    [TestCase(2, 3)]
    [TestCase(3, 0, Description = "The counter passes its target and restarts")]
    public void APityTimerRestartsAfterItsTarget(int counter, int next)
    {
        // With a target of 3, a counter of 2 still advances to 3, and only the next step returns
        // it to 0. Reaching the target therefore doesn't restart the timer by itself. Slot 1 is
        // the one that advancing the rare timer changes.
        var rules = SettingsProvider.GetChestMainSettings();
        var timer = Profile.PityTimersData[(int)PityType.Customize];
        (timer.Target[1], timer.Counter[1]) = (3, counter);
        PityTimerManager.AdvanceTimer(Profile.PityTimersData, PityType.Customize, RarityType.Rare, rules);
        Assert.That(timer.Counter[1], Is.EqualTo(next));
    }

    [Test]
    public void ANewProfileResetsTheRepeatCounts()
    {
        // Repeat counts are kept outside the profile object, so replacing the profile doesn't
        // clear them. The test gives every kind a count of 2 for item 7 and saves, to have
        // something that the reset must remove.
        foreach (var kind in Enum.GetValues<CustomizeItemType>()) RepeatDataStorage.SetRepeatCount(kind, 7, 2);
        RepeatDataStorage.Save();
        var preferences = game.Stage.Stage.Platform.Preferences;
        string stored = preferences.GetString("RepeatData_Project.Customization.EmojiType");
        Assert.That(stored, Is.Not.Empty);

        ProfileManager.FillDefaultProfile(Profile);
        // The reset has to reach both the stored text and the counts in memory. If only one were
        // cleared, old counts could return after a restart or stay in use until then.
        Assert.That(preferences.GetString("RepeatData_Project.Customization.EmojiType"), Is.Not.EqualTo(stored));
        Assert.That(Enum.GetValues<CustomizeItemType>().Select(static kind => RepeatDataStorage.GetRepeatCount(kind, 7)), Has.All.Zero);
    }

    /// <summary>
    /// NUnit combines each gift type with each of the three arena values, and every combination is
    /// drawn 100 times.
    /// </summary>
    [Test]
    public void AGiftContainsEverythingItPromises([Values] GiftType type, [Values(-1, 1, 8)] int arena)
    {
        var gift = SettingsProvider.GetGiftSettings(type);
        for (int i = 0; i < 100; i++)
        {
            var cards = gift.GetReward(Profile, arena);
            Assert.That(cards.Select(static card => card.Value), Has.All.Positive);
            // Only types above dust count as materials, so coins, gems or dust in a gift can't
            // make up for missing pieces.
            int pieces = cards.Where(static card => card.Type > ResourceType.Dust).Sum(static card => card.Value);

            var guaranteedExtras = gift.GetGuaranteedControlledResources();
            int guaranteedMaterials = guaranteedExtras.Where(static extra => extra.Type > ResourceType.Dust).Sum(static extra => extra.Value);
            // The three parts are added, not alternatives: a base of 20, an arena bonus of 5 and 3
            // guaranteed materials would require at least 28 pieces. It is a lower bound because
            // random extras may come on top.
            Assert.That(pieces, Is.GreaterThanOrEqualTo(gift.BaseResourceNumber + gift.GetArenaResourceBonus(arena) + guaranteedMaterials));
            // An extra may share its type with other cards, so the amounts of all cards of that
            // type are summed before comparing.
            foreach (var extra in guaranteedExtras)
                Assert.That(cards.Where(card => card.Type == extra.Type).Sum(static card => card.Value), Is.GreaterThanOrEqualTo(extra.Value));
            foreach (var (rarity, rule) in gift.RaritySetting)
                Assert.That(cards.Count(card => card.Rarity == rarity), Is.GreaterThanOrEqualTo(rule.ResourceCard));
        }
    }

    [Test]
    public void CardsWithoutAUseAreReplacedByTheirPriceInCoins()
    {
        var gift = SettingsProvider.GetGiftSettings(GiftType.Gift1);
        // Removing the controlled resources from each rarity rule leaves no guaranteed extras that
        // could appear regardless of whether the player has a use for them.
        gift = gift with
        {
            RaritySetting = gift.RaritySetting.ToDictionary(
                static rule => rule.Key,
                static rule => rule.Value with { ControlledResource = new Dictionary<ResourceType, ResourceControlledSetting>() }),
        };
        // Once the normal arrows are at their maximum, their materials are useless and only the
        // flag still needs a normal one.
        foreach (var arrow in Upgrade.Arrows.Where(static arrow => arrow.Rarity == RarityType.Normal))
            ProfileManager.SetArrowLevel(arrow.Arrow, arrow.MaxLevel);
        Assert.That(
            Draw().Where(static card => card.Rarity == RarityType.Normal).Select(static card => card.Type),
            Has.All.EqualTo(ResourceType.BannerSilk), "the flag is the only thing left to upgrade");

        // With the flag at its maximum too, no normal material has a use, and the next draw must
        // pay coins instead.
        Profile.FlagLevel = new Upgrade(UpgradeItemType.Flag).MaxLevel;
        var shopSection = SettingsProvider.GetShopSettings().Sections
            .OfType<DynamicShopSection>()
            .Select(static section => section.Settings.Record)
            .OfType<ResourcesSectionSettings>()
            .Single();
        // Lot size and price are both taken from the last entry of their lists, so they describe
        // the same shop offer.
        int lotSize = shopSection.ResourceLotConfig.Config.Single(static config => config.Rarity == RarityType.Normal).Amount[^1];
        int price = shopSection.Prices.Single(static price => price.Rarity == RarityType.Normal).Prices[^1];

        var drawnCards = Draw().ToLookup(static card => card.Type == ResourceType.Coins);
        // Whatever the base amount of 50 gifts lacks in material form must have been turned into
        // coins. Bonus pieces aren't included, so this is a cautious estimate.
        int pieces = 50 * gift.BaseResourceNumber - drawnCards[false].Sum(static card => card.Value);
        Assert.That(drawnCards[false].Select(static card => card.Rarity), Has.None.EqualTo(RarityType.Normal));
        // Multiplying before the integer division keeps the precision: 100 pieces at 50 coins per
        // lot of 20 are worth 250, while 50 / 20 first would give only 200. The allowance of 50 is
        // one coin for each gift drawn.
        Assert.That(
            drawnCards[true].Sum(static card => card.Value), Is.GreaterThan(pieces * price / lotSize - 50),
            "up to one coin per card is lost by rounding");

        // Granting a reward directly follows the same rule as drawing it. One full lot of useless
        // silk yields exactly the price of the lot.
        var given = RewardLedger.Grant([new ResourceRewardData(ResourceType.BannerSilk, lotSize, RarityType.Normal)])[0];
        Assert.That((given.Resource!.Item, given.Resource.Count), Is.EqualTo((ResourceType.Coins, price)));

        // The gift and the profile are read when the function is called, so the second call sees
        // the raised flag level.
        GiftResourceData[] Draw() => [.. Enumerable.Range(0, 50).SelectMany(_ => gift.GetReward(Profile, 1))];
    }

    [Test]
    public void RandomAmountsAddUpToTheGiftsTotal()
    {
        var gift = SettingsProvider.GetGiftSettings(GiftType.Gift4);
        // Without extra chances, required cards or stack amounts, only the random split of the
        // total is left to test. The range starts at 0, yet none of the four cards may end up
        // empty.
        var rules = gift.RaritySetting.ToDictionary(
            static rule => rule.Key, static rule => rule.Value with { Chance = 0, ResourceCard = 0, MinMax = new(0, 9) });
        gift = gift with
        {
            NameLabel = "Free",
            RaritySetting = rules,
            StackResourceValues = gift.StackResourceValues.ToDictionary(static value => value.Key, static _ => 0),
        };

        for (int i = 0; i < 100; i++)
        {
            int[] pieces = [.. gift.GetReward(Profile, 1).Where(static card => card.Type > ResourceType.Dust).Select(static card => card.Value)];
            Assert.That(pieces, Has.Length.EqualTo(4).And.All.Positive);
            Assert.That(pieces.Sum(), Is.InRange(22, 25));
        }
    }

    [Test]
    public void EachGoalOfBoughtChestsGivesAReward()
    {
        var chest = SettingsProvider.GetChestSettings(ChestType.Chest3)!;
        // Progress jumps straight to the second goal, which makes two rewards due at once. They
        // must be handed out one by one in the order of the goals.
        ChestProfile.AddMilestoneProgress(chest.Type, chest.Milestones.Goals[1].Goal);
        foreach (var goal in chest.Milestones.Goals.Take(2))
        {
            var reward = chest.TakeMilestoneReward()!;
            Assert.That((reward.Item.Rarity, reward.DuplicateReward), Is.EqualTo((goal.RewardRarityType, (ResourceRewardData?)null)));
            // The reward of a customization carries its kind in ItemId and the item itself in
            // Count, so Count isn't an amount here.
            Assert.That(Profile.CustomizationProfile.IsOwned((CustomizeItemType)reward.Item.ItemId, reward.Item.Count));
        }
        Assert.That((chest.HasMilestoneReward(), chest.TakeMilestoneReward()), Is.EqualTo((false, (GrantedReward?)null)));
    }

    [Test]
    public void ItemsAreSortedByRarityWithDustLast()
    {
        var items = SettingsProvider.GetChestSettings(ChestType.Chest4)!.DisplayedRewardItems;
        // False sorts before true, so the ascending order inside each rarity group below puts its
        // single dust entry last.
        Assert.That(items.Select(static item => item.RarityType), Is.Ordered.Descending);
        foreach (var same in items.GroupBy(static item => item.RarityType))
            Assert.That(same.Select(static item => item.CustomizeType == CustomizeItemType.Dust), Is.Ordered.And.Exactly(1).True);
    }

    [Test]
    public void AdCardsAddUpToTheConfiguredAmount()
    {
        var gift = SettingsProvider.GetGiftSettings(GiftType.Gift1);
        Assert.That(gift.GetAdCard(Profile), Is.Null, "the game doesn't offer additional cards for adverts yet");

        // The rules describe five cards: four normal ones with 17 pieces in total and one epic
        // card with 2. Single amounts vary within their range, for example 4 + 5 + 6 + 2, but all
        // five calls together must give 17 + 2 = 19.
        gift = gift with
        {
            MinMaxCountResource = new Dictionary<RarityType, ValueData> { [RarityType.Normal] = new(2, 6), [RarityType.Epic] = new(1, 3) },
            CountCardADS = new Dictionary<RarityType, int> { [RarityType.Normal] = 4, [RarityType.Epic] = 1 },
            NumberResourcesCardADS = new Dictionary<RarityType, int> { [RarityType.Normal] = 17, [RarityType.Epic] = 2 },
        };

        Profile.CurGiftRewardedVideoCountCardADS = 1;
        GiftResourceData[] cards = [.. Enumerable.Range(0, 5).Select(_ => gift.GetAdCard(Profile)!)];
        Assert.That(cards.Where(static card => card.Rarity == RarityType.Normal).Select(static card => card.Value), Has.Exactly(4).InRange(2, 6));
        Assert.That(cards.Sum(static card => card.Value), Is.EqualTo(19));
    }
}
