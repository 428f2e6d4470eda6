using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Shop;

namespace Kelthorn.Tools.Tests;

public class EconomyTests
{
    /// <summary>The files that the economy writes hold some things by their numbers: counted otherwise, another card would be given.</summary>
    [TestCase(typeof(Economy.Model.Arrowhead), typeof(ArrowheadType))]
    [TestCase(typeof(Economy.Model.SlotKind), typeof(QuiverSlotType))]
    [TestCase(typeof(Economy.Model.Rarity), typeof(RarityType))]
    [TestCase(typeof(Economy.Model.BodyPart), typeof(BodyPart))]
    [TestCase(typeof(Economy.Model.World), typeof(World))]
    [TestCase(typeof(Economy.Model.Resource), typeof(ResourceType))]
    [TestCase(typeof(Economy.Model.RewardKind), typeof(RewardType))]
    [TestCase(typeof(Economy.Model.ItemKind), typeof(CustomizeItemType))]
    [TestCase(typeof(Economy.Model.GiftKind), typeof(GiftType))]
    [TestCase(typeof(Economy.Model.ChestKind), typeof(ChestType))]
    [TestCase(typeof(Economy.Model.PityKind), typeof(PityType))]
    [TestCase(typeof(Economy.Model.Difficulty), typeof(QuestDifficulty))]
    [TestCase(typeof(Economy.Model.Prize), typeof(LevelProgressRewarType))]
    public void TheEconomyCountsAsTheGameDoes(Type own, Type game) => Assert.That(Numbers(own).Except(Numbers(game)), Is.Empty);

    [Test]
    public void OffersCountCardsAsAllOthersDo() => Assert.That(Numbers(typeof(ResourceType)).Except(Numbers(typeof(OfferResourceType))), Is.EqualTo(new[] { "TokenBP 54" }));

    private static IEnumerable<string> Numbers(Type names) => Enum.GetValues(names).Cast<Enum>().Select(static name => $"{name} {name:D}");
}
