using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Tests;

public class QuestTest
{
    /// <summary>Time at which each test starts, a Monday at noon.</summary>
    private static readonly DateTime start = new(2027, 2, 1, 12, 0, 0);

    private StartedGame game = null!;
    private TrustedClock clock = null!;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    private static QuestsProfile Quests => ProfileManager.Profile.QuestsProfile;

    private static BpSeasonProfile Season => BattlePassManager.CurrentSeasonProfile!;

    private static QuestType[] ActiveTypes => [.. QuestManager.GetAllActiveQuest().Select(static slot => slot.questStorageData!.Type)];

    [SetUp]
    public void Start()
    {
        game = new();
        foreach (var kind in Enum.GetValues<ArrowheadType>()) ProfileManager.Profile.ArrowLevels[kind] = 1;
        clock = new(game, start);
        Assert.That((Quests.DailyQuestsSlots.Count, Quests.SeasonQuestsSlots.Count, ActiveTypes.Distinct().Count()), Is.EqualTo((4, 3, 7)));
    }

    [TearDown]
    public void End()
    {
        clock.Dispose();
        game.Dispose();
    }

    [TestCase(QuestSectionType.Daily, 1)]
    [TestCase(QuestSectionType.Season, 3)]
    public void AQuestPaysOnceAndIsReplacedAtTheNextReset(QuestSectionType section, int days)
    {
        var slots = QuestManager.GetSlots(section);
        var (completedQuest, otherQuest) = (slots[0].questStorageData!, slots[1].questStorageData!);
        var (count, reward) = (slots.Count, Settings.GetReward(slots[0].questDifficulty));
        int before = Season.Experience, goal = completedQuest.Current!.ProgressBar;

        QuestManager.ReportQuestProgress(completedQuest.Type, goal - 1);
        Assert.That((Season.Experience, slots[0].currentProgress), Is.EqualTo((before, goal - 1)));

        QuestManager.ReportQuestProgress(completedQuest.Type, 1000);
        QuestManager.ReportQuestProgress(completedQuest.Type, 1000);
        Assert.That((Season.Experience, slots.Count, slots.Count(static slot => slot.isEmptySlot)), Is.EqualTo((before + reward, count, 1)));

        clock.SetTime(start.Date.AddDays(days).AddMinutes(-1));
        Assert.That(slots.Count(static slot => slot.isEmptySlot), Is.EqualTo(1));
        clock.SetTime(start.Date.AddDays(days).AddMinutes(1));
        Assert.That(
            (slots.Count, slots.Exists(static slot => slot.isEmptySlot), slots.Exists(slot => slot.questStorageData == otherQuest)),
            Is.EqualTo((count, false, true)));
    }

    /// <summary>The quest's target is 4.2 times the damage of a single hit, rounded up to a multiple of 10.</summary>
    [Test]
    public void DamageQuestsDependOnTheArrowsCurrentDamage()
    {
        var slot = new QuestSlotData { questDifficulty = QuestDifficulty.Hard };
        var quest = Settings.GetQuestByType(QuestType.FireDamage);
        quest.Difficulties[(int)QuestDifficulty.Hard].ProgressBarMultiplier = 4.2f;
        slot.SetQuest(quest);
        var arrow = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Fire)!.GetLevel(1)!.ArrowheadParams!;
        float hit = ConfigProvider.GetBowParams(1).Damage + arrow.ArrowDamage;
        Assert.That(quest.Current!.ProgressBar, Is.GreaterThanOrEqualTo(hit * 4.2f).And.LessThan(hit * 4.2f + 10));
        Assert.That(quest.Current.ProgressBar % 10, Is.Zero);
        Assert.That(
            Settings.GetQuestByType(QuestType.FireDamage).Difficulties[(int)QuestDifficulty.Hard].ProgressBarMultiplier,
            Is.Not.EqualTo(4.2f), "changing a quest doesn't change the settings");
    }

    [TestCase(true, true)]
    [TestCase(false, true)]
    [TestCase(true, false)]
    public void ReplacingAQuestOnlyCostsGemsIfItSucceeds(bool isQuestActive, bool hasReplacement)
    {
        ProfileManager.Profile.ResourcesValue[ResourceType.Gems] = 100;
        var slot = Quests.DailyQuestsSlots[0];
        var oldQuest = slot.questStorageData!;
        if (!isQuestActive) slot.SetQuest(QuestManager.TakeNextAvailableQuest()!);

        if (!hasReplacement)
        {
            Quests.ListAvailableQuests.Clear();
            foreach (var kind in Enum.GetValues<ArrowheadType>()) ProfileManager.Profile.ArrowLevels[kind] = 0;
            // Without arrows, only some types of quest are available. Put all of them into slots, so that none is left as a replacement.
            var withoutArrow = QuestStorageData.Convert(Settings.Quests).Where(static quest => quest.CheckAvailability());
            QuestType[] availableTypes = [.. withoutArrow.Select(static quest => quest.Type)];
            var replaceableSlots = Quests.SeasonQuestsSlots.Where(season => !availableTypes.Contains(season.questStorageData!.Type)).ToArray();
            foreach (var (type, seasonSlot) in availableTypes.Except(ActiveTypes).Zip(replaceableSlots)) seasonSlot.SetQuest(Settings.GetQuestByType(type));
        }

        var (questBefore, price) = (slot.questStorageData, Quests.CurQuestReplaceCost);
        bool isReplaced = isQuestActive && hasReplacement;

        Assert.That(QuestManager.ReplaceQuestForGems(QuestSectionType.Daily, oldQuest.Type), Is.EqualTo(isReplaced));
        Assert.That((slot.questStorageData != questBefore, ProfileManager.GetResource(ResourceType.Gems), Quests.CurQuestReplaceCost),
            Is.EqualTo(isReplaced ? (true, 100 - price, (int)(price * Settings.ReplaceCostMultiplier)) : (false, 100, price)));
        Assert.That(ActiveTypes, Is.Unique);

        clock.SetTime(start.AddMinutes(Settings.ResetTimer + 1));
        Assert.That(Quests.CurQuestReplaceCost, Is.EqualTo(Settings.BaseReplaceCost));
    }

    [Test]
    public void ThePopupThatReplacesAQuestShowsThePriceOfTheNewDay()
    {
        Quests.CurQuestReplaceCost = 77;
        OverlayPopupController.I.ShowPopup(OverlayPopupType.ReplaceTask, QuestSectionType.Season, Quests.SeasonQuestsSlots[0].questStorageData!.Type);
        clock.SetTime(start.AddDays(1));
        var popup = OverlayPopupController.I.GetPopup(OverlayPopupType.ReplaceTask)!.Object;
        Assert.That(popup.GetAllInChildren<Label>().Select(static label => label.Text), Does.Contain($"{Settings.BaseReplaceCost}").And.Not.Contain("77"));
    }

    [TestCase(20)]
    [TestCase(400)]
    public void AClockThatWasAheadDoesNotDelayNewQuests(int days)
    {
        clock.SetTime(start.AddDays(days));
        clock.SetTime(start);
        var slots = Quests.DailyQuestsSlots;
        foreach (var slot in slots) slot.CompleteQuest();
        clock.SetTime(start.Date.AddDays(1).AddMinutes(1));
        Assert.That(slots.Count(static slot => !slot.isEmptySlot), Is.EqualTo(4));
    }

    [Test]
    public void QuestsAreAvailableOnTheLastDayOfASeason()
    {
        clock.SetTime(new DateTime(2027, 2, 27, 12, 0, 0));
        clock.SetTime(new DateTime(2027, 2, 28, 12, 0, 0));
        Quests.SetDefaultData();
        game.Stage.Run(1.1);
        Assert.That(ActiveTypes, Has.Length.EqualTo(7));

        foreach (var type in ActiveTypes) QuestManager.ReportQuestProgress(type, 100000);
        Assert.That((Quests.DailyQuestsSlots.Count, Quests.SeasonQuestsSlots.Count), Is.EqualTo((0, 0)));
        clock.SetTime(new DateTime(2027, 3, 1, 0, 1, 0));
        Assert.That(ActiveTypes, Has.Length.EqualTo(7));
    }

    [Test]
    public void SurplusQuestsAreCompletedAutomatically()
    {
        int before = Season.Experience;
        Quests.SeasonQuestsSlots.Add(new() { questDifficulty = QuestDifficulty.Easy, isFreeSlot = true });
        Quests.SeasonQuestsSlots[^1].SetQuest(QuestManager.TakeNextAvailableQuest()!);
        game.Stage.Run(1.1);
        Assert.That((Quests.SeasonQuestsSlots.Count, Season.Experience), Is.EqualTo((3, before + Settings.GetReward(QuestDifficulty.Easy))));
    }
}
