/*
 * Tests how a list of rewards is granted together with its cost, and how stored rewards are turned
 * into reward objects. The tests share one game and profile, so each sets the amounts it relies on
 * first.
 */
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tests;

public class RewardLedgerTest
{
    private StartedGame game = null!;

    [OneTimeSetUp]
    public void Start() => game = new();

    [OneTimeTearDown]
    public void End() => game.Dispose();

    [Test]
    public void SeveralRewardsAreGrantedTogetherWithTheirCost()
    {
        var hat = SettingsProvider.GetHatSettings().GetHat(HatType.HatWizard);
        int dustValue = CustomizationItemSettings.GetDustSellPrice(CustomizeItemType.Hat, hat.Rarity);
        ProfileManager.SetResource(ResourceType.Dust, 100, ResourceGainSource.CheatPanel);
        ProfileManager.SetArrowLevel(ArrowheadType.Ice, 3);
        ChestProfile.SetChestValue(ChestType.Chest1, 2);

        // The hat appears twice on purpose. Rewards are applied in order: the first hat is new,
        // the dust rises from 100 to 130, and the second hat is now a duplicate that is paid out
        // in dust on top of the 130.
        var grantedRewards = RewardLedger.Grant(
            [
                new CustomizeRewardData(hat), new ResourceRewardData(ResourceType.Dust, 30, RarityType.Normal), new CustomizeRewardData(hat),
                new ArrowRewardData(ArrowheadType.Ice, RarityType.Normal), new ChestRewardData(ChestType.Chest2, 2, RarityType.Normal),
            ],
            pay: () => ChestProfile.RemoveChest(ChestType.Chest1, 1));

        Assert.That(hat.IsOwned());
        Assert.That(ProfileManager.GetResource(ResourceType.Dust), Is.EqualTo(130 + dustValue).And.GreaterThan(130));
        // AmountBefore is the balance just before that card, not before the whole list, so the
        // display can count up card by card. Rewards without a resource report 0.
        Assert.That(
            grantedRewards.Select(static card => (card.Resource?.Count, card.AmountBefore)),
            Is.EqualTo(new (int?, int)[] { (null, 0), (30, 100), (dustValue, 130), (null, 0), (null, 0) }));
        Assert.That(ProfileManager.GetArrowLevel(ArrowheadType.Ice), Is.EqualTo(3), "an arrow that the player already has keeps its level");
        // One of two chests is paid and two of the other kind are added.
        Assert.That((ChestProfile.GetChestValue(ChestType.Chest1), ChestProfile.GetChestValue(ChestType.Chest2)), Is.EqualTo((1, 2)));
    }

    [Test]
    public void NothingIsPaidIfDrawingTheRewardsFails()
    {
        ChestProfile.SetChestValue(ChestType.Chest1, 1);
        // The sequence is evaluated lazily: the first reward is 10 / 1, and 10 / 0 throws only
        // while Grant reads the list. Payment must therefore wait until all rewards exist, or the
        // chest would be lost for nothing.
        var failingRewards = new[] { 1, 0 }.Select(static count => new ResourceRewardData(ResourceType.Coins, 10 / count, RarityType.Normal));
        Assert.Throws<DivideByZeroException>(() => RewardLedger.Grant(failingRewards, pay: static () => ChestProfile.RemoveChest(ChestType.Chest1, 1)));
        Assert.That(ChestProfile.GetChestValue(ChestType.Chest1), Is.EqualTo(1));
    }

    [Test]
    public void RewardsHaveATextAndAnId()
    {
        var coins = new RewardDataSerialized(RewardType.Resource, (int)ResourceType.Coins, 12500).ToRewardData()!;
        // Text and id are built from the current count, so both follow SetCount. Thousands are
        // separated by a thin space in the text but not in the id.
        Assert.That((coins.RibbonText, coins.RewardId), Is.EqualTo(("x 12\u2009500", "resource_Coins_12500")));
        coins.SetCount(300);
        Assert.That((coins.RibbonText, coins.RewardId), Is.EqualTo(("x 300", "resource_Coins_300")));
        Assert.That(new RewardDataSerialized(RewardType.Emoji, 1, 1).ToRewardData(), Is.Null);
    }
}
