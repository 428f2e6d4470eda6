using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Tests.Profile;

public sealed class ProfileManagerTest
{
    private static readonly ResourceSpendPlace spendPlace = new NewQuestSpendPlace();
    private HeadlessStage stage = null!;

    private static ProfileData Player => ProfileManager.Profile;

    [SetUp]
    public void Begin()
    {
        stage = new();
        ProfileManager.SetProfile(new());
    }

    [TearDown]
    public void End() => stage.Dispose();

    [Test]
    public void ResourcesAndRatingStayWithinTheirLimits()
    {
        int changeCount = 0;
        void OnResourceChanged(ResourceType type) => changeCount++;
        ProfileManager.ResourceChanged += OnResourceChanged;

        ProfileManager.AddResource(ResourceType.Coins, 30, default);
        ProfileManager.SpendResource(ResourceType.Coins, 50, spendPlace);
        Assert.That(ProfileManager.GetResource(ResourceType.Coins), Is.Zero);

        ProfileManager.AddResource(ResourceType.Gems, -5, default);
        ProfileManager.SetResource(ResourceType.Dust, -5, default);
        Assert.That(ProfileManager.GetAllResources().Values, Is.All.Zero);
        ProfileManager.AddResource(ResourceType.Coins, int.MaxValue, default);
        ProfileManager.AddResource(ResourceType.Coins, 1, default);
        Assert.That(ProfileManager.GetResource(ResourceType.Coins), Is.EqualTo(int.MaxValue));

        ProfileManager.ResourceChanged -= OnResourceChanged;
        Assert.That(changeCount, Is.EqualTo(6));

        ProfileManager.SetEloPoints(20);
        ProfileManager.AddEloPoints(-50);
        Assert.That(Player.PointsELO, Is.Zero);
    }

    [Test]
    public void ExperienceCanRaiseSeveralLevelsButNotAboveTheLast()
    {
        var levels = ConfigProvider.GetLevelExp();
        ProfileManager.AddExperience(levels.Take(3).Sum());
        Assert.That((Player.PlayerLevel, Player.LevelRewardIsAvailable), Is.EqualTo((3, true)));
        ProfileManager.AddExperience(levels.Sum());
        int maxExperience = Player.PlayerExp;
        ProfileManager.AddExperience(1);
        Assert.That((Player.PlayerLevel, Player.PlayerExp), Is.EqualTo((levels.Count, maxExperience)));
    }

    /// <summary>
    /// Only arrows that fit into the quiver add to the player's strength. If there are too many, the strongest of each rarity count.
    /// </summary>
    [Test]
    public void StrengthOnlyIncludesArrowsThatFitIntoTheQuiver()
    {
        var arrows = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(arrow => arrow.ArrowType != ArrowheadType.Empty).ToArray();
        var slots = ConfigProvider.GetQuiverParams(1).Slots;
        int baseStrength = Player.PlayerStrength;
        foreach (var arrow in arrows) ProfileManager.SetArrowLevel(arrow.ArrowType, 2);

        int expected = baseStrength;
        foreach (var rarity in arrows.GroupBy(arrow => arrow.ArrowRarity))
            expected += rarity.Select(arrow => arrow.GetLevel(2)!.ArrowheadParams!.Strength).OrderDescending().Take(slots[(int)rarity.Key]).Sum();
        Assert.That(Player.PlayerStrength, Is.EqualTo(expected).And.GreaterThan(baseStrength));

        int previewStrength = ProfileManager.PreviewStrength(UpgradeItemType.Heart, 2);
        Assert.That(Player.PlayerStrength, Is.EqualTo(expected), "a preview doesn't change the strength");
        ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Heart, 2);
        Assert.That(Player.PlayerStrength, Is.EqualTo(previewStrength).And.GreaterThan(expected));
    }

    [Test]
    public void AQuiverUpgradeAdjustsTheNumberOfRandomSlots()
    {
        QuiverSlotsData random = new(ArrowheadType.Fire, QuiverSlotType.Random);
        int count = ConfigProvider.GetQuiverParams(2).Slots[0];
        Player.QuiverSlots = [.. Enumerable.Repeat(random, count + 1), new(ArrowheadType.Laser, QuiverSlotType.Epic)];
        ProfileManager.SetUpgradeItemLevel(UpgradeItemType.Quiver, 2);
        Assert.That(Player.QuiverSlots.Select(slot => slot.ArrowType), Is.EqualTo(Enumerable.Repeat(ArrowheadType.Empty, count).Prepend(ArrowheadType.Laser)));
    }

    /// <summary>
    /// Players win gifts in groups, called stacks. The first stack is used only once, in a fixed order. After that, the others repeat.
    /// </summary>
    [Test]
    public void GiftsAreGivenStackByStack()
    {
        var stacks = SettingsProvider.GetGiftMainSettings().GiftStacks;
        string[] Take(int count) => [.. Enumerable.Range(0, count).Select(_ => ProfileManager.TakeNextGiftSettings().Name)];
        int giftsPerRound = stacks.Skip(1).Sum(stack => stack.Gifts.Count);

        ProfileManager.AddNewGift(1);
        Assert.That(Player.NewGifts.Single().Name, Is.EqualTo("Gift_tutor"));
        Assert.That(Take(stacks[0].Gifts.Count), Is.EqualTo(stacks[0].Gifts.Select(gift => gift.Name)));
        for (int i = 0; i < 3; i++)
        {
            Assert.That(Take(giftsPerRound), Is.EquivalentTo(stacks.Skip(1).SelectMany(stack => stack.Gifts.Select(gift => gift.Name))), $"round {i}");
        }
    }

    [Test]
    public void AdCardRaritiesKeepTheirProportions()
    {
        Dictionary<RarityType, int> counts = new() { [RarityType.Normal] = 3, [RarityType.Rare] = 1, [RarityType.Epic] = 0 };
        for (int i = 0; i < 3; i++)
            Assert.That(Enumerable.Range(0, 4).Select(_ => ProfileManager.TakeAdCardRarity(counts)).Order(),
                Is.EqualTo(new[] { RarityType.Normal, RarityType.Normal, RarityType.Normal, RarityType.Rare }));
    }

    [Test]
    public void EveryBotNameIsUsedOnceBeforeAnyIsRepeated()
    {
        string[] names = ConfigProvider.GetBotNames();
        for (int i = 0; i < 2; i++) Assert.That(names.Select(_ => ProfileManager.GetNextBotName()).ToArray(), Is.EquivalentTo(names));
        (Player.CurrentBotName, Player.RndBotNames[0]) = (0, names.Length);
        Assert.That(names, Does.Contain(ProfileManager.GetNextBotName()), "an update may have removed names, so the saved index can be too high");
    }

    [Test]
    public void AResetProfileIsThatOfANewPlayer()
    {
        string previousId = Player.PlayerUUID;
        Player.PlayerLevel = 9;
        ProfileManager.CompleteTutorial();
        ProfileManager.ResetProfile();
        Assert.That(
            (Player.PlayerLevel, ProfileManager.IsTutorialCompleted, Player.IsInited, Player.PlayerUUID == previousId), Is.EqualTo((1, false, true, false)));
    }
}
